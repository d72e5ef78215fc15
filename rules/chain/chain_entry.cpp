/*
 * Takes a house into the chain in two stages. AskHeadOffice settles the branch's number and holds
 * the head office's members and scheme codes in memory; Enter then changes this database in one
 * transaction and uses those lists to tell copied rows from the house's own. AskHeadOffice
 * therefore has to come first: with empty lists, copied members and codes would be taken for the
 * house's own and renumbered. Rows in c_bdxx record that the house has joined, and the static
 * checks hold the settings file against them.
 */
#include "rules/chain/chain_entry.h"

#include "core/document_numbers.h"
#include "core/insert_rows.h"
#include "core/prompts.h"
#include "core/quantities.h"
#include "core/tdm.h"
#include "devices/run_aside.h"
#include "rules/chain/head_office_link.h"
#include "rules/chain/head_office_outbox.h"
#include "rules/chain/member_numbers.h"

namespace {

// Wherever a member's number is stored: table and column.
const std::pair<const char *, const char *> numberColumns[] = {
    {"c_bkkd", "bkkd_hybh"},     {"c_bkjz", "bkjz_hybh"}, {"c_hyfk", "hyfk_hybh"},   {"c_hyfkmx", "hyfkmx_hybh"},
    {"c_hygl", "m_bh"},          {"c_hyzid", "m_bh"},     {"c_hyczjl", "hycz_hybh"}, {"c_hyjcjl", "hyjcjl_hybh"},
    {"c_hyjfjl", "hyjfjl_hybh"}, {"c_hyzz", "hyzz_hybh"}, {"c_hyzz", "hyzz_zrhybh"}, {"c_hyjz", "hyjz_hybh"},
    {"c_skjl", "skjl_hybh"},
};

// Member types and plans go from house to house. Each table names its columns after itself: c_hyjb has hyjb_bh.
// Behind it, wherever else its codes are stored.
const std::vector<std::pair<QString, std::vector<std::pair<QString, QString>>>> schemeTables = {
    {"hyjb", {{"c_hygl", "m_lxbh"}}},
    {"hyjffa", {{"c_hyjb", "hyjb_jffabh"}, {"c_hyjffamx", "hyjffamx_jffabh"}}},
    {"hyjc", {{"c_hyjcmx", "hyjcmx_hyjcbh"}}},
    {"hycz", {}},
    {"yhfa",
     {{"c_hyjb", "hyjb_yhfabh"}, {"c_yhfamx", "yhfamx_fabh"}, {"c_ctlx", "ctlx_yhfabh"}, {"c_bkkd", "bkkd_yhfabh"}}},
};

// All types and plans of a house, as JSON.
QString SchemesQuestion()
{
    // The kind is the table's name without its c_, and RenumberSchemes compares by it, since the
    // same code may occur in two tables.
    QStringList tables;
    for (const auto &[name, places] : schemeTables)
        tables << QString("select '%1' as kind, %1_bh as code, %1_mc as name from c_%1").arg(name);
    return "select coalesce(json_agg(s), '[]') from (" + tables.join(" union all ") + ") s";
}

constexpr int dateDigits = 6; // that a code begins with
const QString received = "json_to_recordset($1) theirs(m_bh citext, m_kh citext, m_mc citext)";

// The name under which this house has taken the number; empty: it never has.
QString OwnNameUnder(Sql &sql, const QString &number)
{
    // A row with an empty number stands for whatever number is asked for, under the name in the
    // settings. Descending order puts a row with the number itself first, so that one wins when
    // both exist.
    const auto own = sql.First("select * from c_bdxx where bdxx_bh in ('', $1) order by bdxx_bh desc", number);
    if (!own) return {};
    return own->Text("bdxx_bh").isEmpty() ? LinkSettings::Read().FdName : own->Text("bdxx_mc");
}

} // namespace

bool ChainEntry::HasJoined(Sql &sql) { return sql.First("select 1 from c_bdxx limit 1").has_value(); }

LinkSettings ChainEntry::OwnBranch(Sql &sql)
{
    const LinkSettings link = LinkSettings::Read();
    // The empty number is ruled out first, because it would match the row with the empty number
    // and pass for one that was taken.
    return link.FdID.isEmpty() || OwnNameUnder(sql, link.FdID).isEmpty() ? LinkSettings() : link;
}

void ChainEntry::AskHeadOffice(Prompts &prompts)
{
    const bool hasJoined = HasJoined(db_);
    const QString ownName = OwnNameUnder(db_, link_.FdID);
    QVariantMap branch{{"number", link_.FdID}, {"name", link_.FdName}, {"was", ownName}};
    const auto isOthers = [&](const QString &owner) {
        return Error("编号[" + link_.FdID + "]是分店[" + owner + "]的，请输入其它编号！");
    };
    const auto connect = [this] {
        auto link = ConnectHeadOffice(link_);
        return link ? std::move(link) : throw Error(headOfficeIsSilent);
    };
    QString owner;
    // First only a look at who has the number, so that the operator can be asked before anything
    // is taken. A branch asks by number; the head office's own number is accepted only if the link
    // leads back to this very house.
    RunAside([&] {
        const auto link = connect();
        if (link_.FdID != LinkSettings::headOffice)
            owner = link->OpenQuery("select BranchWithNumber(:number)", branch).TextAt(0);
        else if (!LeadsToOwnHouse(*link, *DM().SecondConnection())) throw Error("编号[00]是总店的，请输入其它编号！");
    });
    // An owner with the name this house took the number under is the house itself, even if it is
    // being renamed now. Otherwise only an owner with the new name leads to the question, and one
    // with another name is refused at once.
    if (!owner.isEmpty() && !SameCode(owner, ownName)) {
        if (!SameCode(owner, link_.FdName)) throw isOthers(owner);
        const QString question = "总店已有编号为[" + link_.FdID + "]的分店[" + owner +
                                 "]。<br>只有该店重新安装软件时才能继续使用这个编号，否则两家店的会员会混在一起。"
                                 "<br>本店就是这家分店，并且是重新安装吗？";
        if (!prompts.ConfirmIrreversible(question)) throw isOthers(owner);
    }
    RunAside([&] {
        const auto link = connect();
        if (link_.FdID != LinkSettings::headOffice) {
            // Another house may have taken the number while the question was open, so the owner
            // that comes back is compared once more.
            owner = link->OpenQuery("select TakeBranchNumber(:number, :name, :was)", branch).TextAt(0);
            if (!SameCode(owner, link_.FdName)) throw isOthers(owner);
        }
        // The lists serve only the renumbering, which Join skips for a house that has joined; they
        // stay "[]" then.
        if (hasJoined) return;
        theirMembers_ = link->OpenSql("select coalesce(json_agg(m), '[]') from (select m_bh, m_kh, m_mc from c_hygl) m")
                            .TextAt(0);
        theirSchemes_ = link->OpenSql(SchemesQuestion()).TextAt(0);
    });
}

void ChainEntry::Enter(const std::function<void()> &keepSettings)
{
    const LinkSettings before = LinkSettings::Read();
    Transaction change(db_);
    Join(change);
    // The settings are written before the commit, so a commit that fails has to put the old ones
    // back. If Join throws, they haven't been touched yet.
    keepSettings();
    try {
        change.Commit();
    } catch (const Error &) {
        before.Write();
        throw;
    }
}

void ChainEntry::Join(Transaction &change) const
{
    // The lock lasts until the transaction ends. A second station waits here, then finds the first
    // one's row and skips the renumbering. Hence the lock comes before HasJoined, and HasJoined
    // before the insert, which would make it true for everyone.
    change.Execute("lock table c_bdxx in exclusive mode"); // two stations at once
    const bool hasJoined = HasJoined(change);
    change.Execute("delete from c_bdxx where bdxx_bh = ''");
    change.Execute("insert into c_bdxx values ($1, $2) on conflict (bdxx_bh) do update set bdxx_mc = $2", link_.FdID,
                   link_.FdName);
    // From here on own numbers and codes are changed, which may happen only once and needs the
    // lists that AskHeadOffice fetched.
    if (hasJoined) return;
    // A branch that was installed anew goes on counting where it stopped.
    change.Execute("insert into c_hysc select m_bh from " + received +
                       " where m_bh ~ $2 and m_bh not in (select m_bh from c_hygl) order by m_bh desc limit 1 "
                       "on conflict do nothing",
                   theirMembers_, OwnMemberNumbers(link_.FdID));
    NameSellersOfCountCards(change);
    RenumberSchemes(change);
    change.Execute("delete from c_hybd"); // older changes are no news, nor are older bills
    change.Execute("update c_bkjz set bkjz_fdzt = 1 where bkjz_fdzt = 0");
    Renumber(change);
}

// Whose number, card and name the head office has, came with a copy of its database, and so did the cards he bought.
void ChainEntry::NameSellersOfCountCards(Transaction &change) const
{
    if (link_.FdID == LinkSettings::headOffice) return;
    // An empty seller means the house that holds the database. In the copy that was the head
    // office, so it gets its name, while this branch's own name becomes empty; other branches'
    // names stay. One case expression does both, so a row can't be changed twice.
    change.Execute("update c_hyjcjl set hyjcjl_fdmc = case hyjcjl_fdmc when '' then '总店' when $2 then '' "
                   "else hyjcjl_fdmc end where hyjcjl_hybh in (select m_bh from c_hygl join " +
                       received + " using (m_bh, m_kh, m_mc))",
                   theirMembers_, link_.FdName);
}

// Deleted members too: their bills would be taken for those of the head office's members.
void ChainEntry::Renumber(Transaction &change) const
{
    // Number, card and name must all agree for a member to count as copied; if one differs, he
    // gets a new number. The except also drops duplicates, so a number stands here once however
    // many places use it.
    const QStringList oldNumbers = TextsOf(
        change.Query("select m_bh from " + usedMemberNumbers + " where m_bh not in ('', '000000') and m_bh !~ $2 " +
                         "except select m_bh from c_hygl join " + received + " using (m_bh, m_kh, m_mc) order by m_bh",
                     theirMembers_, OwnMemberNumbers(link_.FdID)),
        "m_bh");
    if (oldNumbers.isEmpty()) return;
    // Old and new numbers are paired by position below, so as many have to be taken as there are
    // old ones.
    const QStringList newNumbers = DocumentNumbers(change).TakeNumbers(
        usedMemberNumbers, "m_bh", link_.FdID, memberDigitsBehindBranch, int(oldNumbers.size()));
    QJsonArray numbers;
    for (qsizetype member = 0; member < oldNumbers.size(); ++member)
        numbers << QJsonObject{{"was", oldNumbers[member]}, {"becomes", newNumbers[member]}};
    for (const auto &[table, column] : numberColumns)
        change.Execute(
            QString("update %1 set %2 = becomes from json_to_recordset($1) number (was citext, becomes citext) "
                    "where %2 = was")
                .arg(table, column),
            numbers);
    // Has to follow the updates, as it finds the members by their new numbers. Copied members
    // aren't among them and keep their branch's name.
    change.Execute("update c_hygl set m_fdmc = $1 where m_bh = any($2::citext[])", link_.FdName, newNumbers);
}

// The head office may have given the same codes on the same day. What was copied from there keeps them.
void ChainEntry::RenumberSchemes(Transaction &change) const
{
    for (const auto &[name, places] : schemeTables) {
        // The codes are collected before any update, because afterwards the old ones could no
        // longer be found in the table itself.
        const QStringList own = TextsOf(
            change.Query(QString("select %1_bh as code from c_%1 where not exists (select from json_to_recordset($1) "
                                 "theirs(kind text, code citext, name citext) where kind = '%1' and code = %1_bh "
                                 "and name = %1_mc)")
                             .arg(name),
                         theirSchemes_),
            "code");
        auto columns = places;
        // The table's own code column joins the places that refer to it, so both change alike.
        columns.push_back({"c_" + name, name + "_bh"});
        for (const auto &[table, column] : columns)
            change.Execute(
                QString("update %1 set %2 = overlay(%2::text placing $2 from %3 for 0) where %2 = any($1::citext[])")
                    .arg(table, column, QString::number(dateDigits + 1)),
                own, link_.FdID);
    }
}

void ChainEntry::RequireBranchNumber(Sql &sql)
{
    const LinkSettings link = LinkSettings::Read();
    // A house that hasn't joined may go on while the link is off. Once it has joined, the station
    // needs a number that the house has taken, whether its link is on or off.
    if (!HasJoined(sql)) {
        if (link.Qy)
            throw Error(
                "本店还没有加入连锁，本机的远程连接设置可能来自其它店。<br>请先在远程连接设置中核对本店的编号并保存！");
    } else if (link.FdID.isEmpty() || OwnNameUnder(sql, link.FdID).isEmpty()) {
        throw Error("本店已加入连锁，请先在本机的远程连接设置中填写本店的编号！");
    }
}
