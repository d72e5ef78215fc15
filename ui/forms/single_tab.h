#pragma once

#include <QTabWidget>

// A single page needs no tab. The Tab key goes to the bar only where it is seen, not by way of the pages: there it
// would stop for ever.
inline void HideSingleTab(QTabWidget &pages)
{
    pages.setTabBarAutoHide(true);
    pages.setFocusProxy(nullptr);
    pages.setFocusPolicy(Qt::NoFocus);
}
