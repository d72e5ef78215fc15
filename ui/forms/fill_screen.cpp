#include "ui/forms/fill_screen.h"

#include "core/tdm.h"

#include <QWidget>

void FillScreen(QWidget &window, const tdm &dm)
{
    const bool whole = dm.system.Number("viewstyle", "MainBorder", 0) == 0;
    window.setWindowState(whole ? Qt::WindowFullScreen : Qt::WindowMaximized);
}
