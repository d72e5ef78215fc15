/*
 * Opens links to the head office and keeps one that the program's threads share. A caller's own
 * link is made and handed over; the shared one stays behind a mutex with the settings it was made
 * from, and is replaced when these change or it no longer answers. The remaining functions put
 * questions over a link they are given: why a request failed, whether it ends in this very
 * database, and whether the member columns of this house exist there.
 */
#include "rules/chain/head_office_link.h"

#include "core/debug_log.h"
#include "rules/chain/head_office.h"

namespace {

std::mutex guard;
std::shared_ptr<TRmoHelper> programLink;
LinkSettings programLinkSettings;

const QString version = "select max(dbver_bh) from c_dbver";

int VersionOf(TRmoHelper &link)
{
    try {
        return link.OpenSql(version).TextAt(0).toInt();
    } catch (const RemoteError &) {
        return 0; // older ones don't tell
    }
}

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
        // Ends with the inner block. Its destructor waits for an Abort that is already running, so
        // a late stop can't reach a link that the caller owns.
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
    // Noted even when no link came about. An empty programLink fails the test above, so the next
    // call tries again.
    programLinkSettings = settings;
    return programLink;
}

void DisconnectHeadOffice()
{
    const std::lock_guard lock(guard);
    programLink.reset();
}

QString WhyItFailed(TRmoHelper &link, Sql &own, const Error &error, const QString &failure)
{
    DebugLog(failure + error.Text());
    // Other errors didn't come from the remote side, so comparing versions would explain nothing.
    if (!dynamic_cast<const RemoteError *>(&error)) return failure;
    int theirs = 0;
    try {
        link.OpenSql("select 1"); // its database may be off
        theirs = VersionOf(link);
    } catch (const Error &) {
        return failure;
    }
    const int ours = own.Value(version).toInt();
    if (theirs < ours) return "总店的软件比本店旧，请先更新总店的软件！";
    if (theirs > ours) return "本店的软件比总店旧，请更新本店的软件！";
    return failure;
}

bool LeadsToOwnHouse(TRmoHelper &link, Sql &own)
{
    const QString identity = "select concat(extract(epoch from pg_postmaster_start_time()), current_database())";
    return link.OpenSql(identity).TextAt(0) == own.Value(identity);
}

void MustHaveMemberColumns(TRmoHelper &link, Sql &own)
{
    link.OpenSql("select " + SharedMemberColumns(own) + " from c_hygl limit 0");
}
