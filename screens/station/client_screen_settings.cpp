#include "screens/station/client_screen_settings.h"

#include <QGuiApplication>

namespace {

const QString section = "six";

} // namespace

ClientScreenSettings ClientScreenSettings::Read(const Settings &printer)
{
    const ClientScreenSettings usual;
    return {.isUsed = printer.Flag(section, "usems"),
            .monitor = printer.Number(section, "_sindex", usual.monitor),
            .content = Content(std::clamp(printer.Number(section, "_playtype"), 0, int(Content::Videos))),
            .bill = Bill(std::clamp(printer.Number(section, "_viewpaytype"), 0, int(Bill::Never))),
            .pictureFolder = printer.Text(section, "_imagepath").trimmed(),
            .seconds = printer.Number(section, "_time", usual.seconds),
            .page = printer.Text(section, "_pagepath").trimmed(),
            .videoFolder = printer.Text(section, "_videopath").trimmed(),
            .videoSize = printer.Number(section, "_fullscreen")};
}

void ClientScreenSettings::Write(Settings &printer) const
{
    printer.WriteFlag(section, "usems", isUsed);
    if (!isUsed) return;
    printer.WriteNumber(section, "_sindex", monitor);
    printer.WriteNumber(section, "_playtype", int(content));
    printer.WriteNumber(section, "_viewpaytype", int(bill));
    printer.WriteText(section, "_imagepath", pictureFolder);
    printer.WriteNumber(section, "_time", seconds);
    printer.WriteText(section, "_pagepath", page);
    printer.WriteText(section, "_videopath", videoFolder);
    printer.WriteNumber(section, "_fullscreen", videoSize);
}

QList<QScreen *> ClientScreenSettings::Monitors()
{
    QList<QScreen *> monitors = QGuiApplication::screens();
    monitors.removeAll(QGuiApplication::primaryScreen());
    return monitors;
}

QScreen *ClientScreenSettings::Screen() const { return isUsed ? Monitors().value(monitor) : nullptr; }
