#pragma once

#include "stockroom/dock_tabs.h"
#include "stockroom/menu_entries.h"

namespace stockroom {

// The inventory's main window: the navigation on its first tab, each open form on a further one.
class TFmain : public TFbaseform {
public:
    TFmain();

    void reject() override; // Esc closes the form in front; on the first tab, the program
    DockTabs &Tabs() { return *AdvPageControl1; }

protected:
    bool event(QEvent *event) override;
    void closeEvent(QCloseEvent *event) override;

private:
    QWidget *MakeBanner();
    QWidget *MakeStatusBar();
    void Open(const MenuEntry &entry);
    void AskToEnd();

    DockTabs *AdvPageControl1;
};

} // namespace stockroom
