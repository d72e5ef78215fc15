/*
 * A window fills the screen only when the frame setting says FullScreen; any other value maximizes
 * it.
 */
#include "ui/forms/fill_screen.h"

#include "core/station_settings.h"
#include "core/tdm.h"

#include <QWidget>

void FillScreen(QWidget &window, const tdm &dm)
{
    const bool whole = SystemIni::frame.In(dm.system) == WindowFrame::FullScreen;
    window.setWindowState(whole ? Qt::WindowFullScreen : Qt::WindowMaximized);
}
