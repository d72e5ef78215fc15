#include "frontdesk/fill_screen.h"

#include "core/tdm.h"

#include <QScreen>
#include <QWidget>

void FillScreen(QWidget &window, const tdm &dm)
{
    const bool whole = dm.system.Number("viewstyle", "MainBorder", 0) == 0;
    if (whole) window.setGeometry(window.screen()->geometry()); // also where no window manager does it
    window.setWindowState(whole ? Qt::WindowFullScreen : Qt::WindowMaximized);
}
