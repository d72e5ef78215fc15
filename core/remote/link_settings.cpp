/*
 * Loads and stores two groups of connection settings in ini files, one for the branch's link and
 * one for the service that answers branches. Each Read starts from a default object and overwrites
 * it key by key; each Write puts its keys into one WriteTogether. Passwords pass through Protect
 * on the way out and Reveal on the way in, so the structs hold them in plain text.
 */
#include "core/remote/link_settings.h"

#include "core/connection.h"
#include "core/secrets.h"
#include "core/settings.h"

namespace {

const QString linkFile = "SysSetup.ini", linkSection = "Net_Server";
const QString serviceSection = "LS";

} // namespace

LinkSettings LinkSettings::Read()
{
    const Settings file(linkFile);
    LinkSettings link;
    link.Qy = file.Flag(linkSection, "Qy");
    link.IP = file.Text(linkSection, "IP");
    // The member's initial value serves as the fallback: without a Port key it stays "8008".
    link.Port = file.Text(linkSection, "Port", link.Port);
    link.FdName = file.Text(linkSection, "FdName");
    link.FdID = file.Text(linkSection, "FdID");
    link.Update = file.Flag(linkSection, "Update");
    link.Update_sj = file.Number(linkSection, "Update_sj", link.Update_sj);
    link.User = file.Text(linkSection, "User");
    link.Pass = Reveal(file.Text(linkSection, "Pass"));
    return link;
}

void LinkSettings::Write() const
{
    Settings file(linkFile);
    file.WriteTogether([&] {
        file.WriteFlag(linkSection, "Qy", Qy);
        // This leaves the lambda after Qy alone, so switching the link off keeps the address and
        // login for later.
        if (!Qy) return;
        file.WriteText(linkSection, "IP", IP);
        file.WriteText(linkSection, "Port", Port);
        file.WriteText(linkSection, "FdName", FdName);
        file.WriteText(linkSection, "FdID", FdID);
        file.WriteFlag(linkSection, "Update", Update);
        file.WriteNumber(linkSection, "Update_sj", Update_sj);
        file.WriteText(linkSection, "User", User);
        // Protect reads dataServerFile, not this file, so here it may run inside WriteTogether.
        file.WriteText(linkSection, "Pass", Protect(Pass));
    });
}

ServiceSettings ServiceSettings::Read()
{
    const Settings file(dataServerFile);
    ServiceSettings service;
    service.Qy = file.Flag(serviceSection, "Qy");
    service.Port = file.Number(serviceSection, "Port", service.Port);
    service.User = file.Text(serviceSection, "User");
    service.Pass = Reveal(file.Text(serviceSection, "Pass"));
    return service;
}

void ServiceSettings::Write() const
{
    const QString enciphered = Protect(Pass); // it reads the same file
    Settings file(dataServerFile);
    file.WriteTogether([&] {
        // Unlike the link, the service writes its other keys even when Qy is off.
        file.WriteFlag(serviceSection, "Qy", Qy);
        file.WriteNumber(serviceSection, "Port", Port);
        file.WriteText(serviceSection, "User", User);
        file.WriteText(serviceSection, "Pass", enciphered);
    });
}
