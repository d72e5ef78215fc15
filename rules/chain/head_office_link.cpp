#include "rules/chain/head_office_link.h"

namespace {

std::mutex guard;
std::shared_ptr<TRmoHelper> programLink;
LinkSettings programLinkSettings;

} // namespace

std::unique_ptr<TRmoHelper> ConnectHeadOffice(const LinkSettings &settings, std::stop_token end)
{
    const quint16 port = settings.Port.trimmed().toUShort();
    if (port == 0) return nullptr;
    auto link = std::make_unique<TRmoHelper>(port);
    TRmoClient &client = link->Client();
    client.user = settings.User;
    client.password = settings.Pass;
    client.branchName = settings.FdName;
    {
        const std::stop_callback giveUp(end, [&] { client.Abort(); });
        if (link->Connect(settings.IP.trimmed())) return link;
    }
    return nullptr;
}

std::shared_ptr<TRmoHelper> ConnectHeadOfficeFromIni()
{
    const LinkSettings settings = LinkSettings::Read();
    const std::lock_guard lock(guard);
    if (programLink && settings == programLinkSettings && programLink->Client().Answers()) return programLink;
    programLink.reset();
    if (settings.Qy) programLink = ConnectHeadOffice(settings);
    programLinkSettings = settings;
    return programLink;
}

void DisconnectHeadOffice()
{
    const std::lock_guard lock(guard);
    programLink.reset();
}

bool LeadsToOwnHouse(TRmoHelper &link, Sql &own)
{
    const QString identity = "select concat(extract(epoch from pg_postmaster_start_time()), current_database())";
    return link.OpenSql(identity).TextAt(0) == own.Value(identity);
}
