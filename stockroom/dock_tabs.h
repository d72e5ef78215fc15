#pragma once

#include "ui/forms/tfbaseform.h"

#include <QTabWidget>

namespace stockroom {

// The main window's tabs: the first stays, each further one holds a form until that closes.
class DockTabs : public QTabWidget {
public:
    DockTabs(QWidget *permanent, const QString &caption);

    // Brings the form of this name to the front; it is made when it isn't open.
    void Open(const QString &name, const std::function<TFbaseform *()> &make);
    TFbaseform *Current() const; // null on the first tab
    bool MayCloseAll();          // each form that would lose something comes to the front and asks

private:
    void AskToClose(int tab);
    void CloseDockedForm(TFbaseform *form);
};

} // namespace stockroom
