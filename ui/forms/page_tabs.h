#pragma once

#include "ui/theme/theme.h"

#include <QTabWidget>

// A single page needs neither a tab nor the line below it. The Tab key goes to the bar only where it is seen, not by
// way of the pages: there it would stop for ever.
class PageTabs : public QTabWidget {
public:
    PageTabs()
    {
        setTabBarAutoHide(true);
        setFocusProxy(nullptr);
        setFocusPolicy(Qt::NoFocus);
    }

protected:
    void tabInserted(int) override { SetRole(*this, count() == 1 ? "single" : ""); }
};
