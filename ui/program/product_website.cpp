#include "ui/program/product_website.h"

#include "core/station_settings.h"
#include "core/tdm.h"

#include <QDesktopServices>
#include <QUrl>

QString ProductWebsite() { return SystemIni::website.In(DM().system).trimmed(); }

void OpenProductWebsite() { QDesktopServices::openUrl(QUrl::fromUserInput(ProductWebsite())); }
