#pragma once

#include "ui/list_page.h"
#include "ui/tfbaseform.h"

class QTabWidget;

// The four lines that explain a list: what it is for, and a hint on its use.
QStringList HelpText(const QString &topic, const QString &explanation, const QString &hint);

// A page of the settings hub with a list on each tab. The same page also runs as a window of its own.
class SetupPage : public TFbaseform {
public:
    explicit SetupPage(const QString &title);

    virtual void FormShow(); // before it is shown, each time: reads all lists anew

    std::function<void(const QStringList &lines)> NotifyConfigHub; // given by the hub: shows what the tab in front explains

protected:
    void AddList(ListPage::Description description);

    QTabWidget *PageControl1;

private:
    void PageControl1Change();

    std::vector<ListPage *> lists_; // by their tabs
};
