/*
 * Climbs from the page through its parents and hands the lines to the nearest ConfigHub.
 */
#include "ui/config_hub.h"

#include <QWidget>

void NotifyConfigHub(const QWidget &page, const QStringList &lines)
{
    for (QWidget *around = page.parentWidget(); around; around = around->parentWidget())
        if (auto *hub = dynamic_cast<ConfigHub *>(around)) return hub->ShowHelp(lines);
}
