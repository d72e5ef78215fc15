#include "rules/chain/scheme_download.h"

#include "core/system_log.h"
#include "rules/chain/head_office_link.h"

#include <map>

namespace {

struct Table {
    QString name;
    QString key; // a scheme's code; in a table of details, the code of the scheme that a row belongs to
    QString others;
    QString terms = "''"; // of a scheme: what the system log tells of it

    QString Columns() const { return key + ", " + others; }
    QString Received() const { return "json_populate_recordset(null::" + name + ", $1)"; }
    QString Insert() const { return QString("insert into %1 (%2) select %2 from %3").arg(name, Columns(), Received()); }
};

const Table memberTypes{"c_hyjb", "hyjb_bh", "hyjb_mc, hyjb_yhfabh, hyjb_jffabh",
                        "concat('优惠：', (select yhfa_mc from c_yhfa where yhfa_bh = hyjb_yhfabh), "
                        "' 积分：', (select hyjffa_mc from c_hyjffa where hyjffa_bh = hyjb_jffabh))"};
const Table pointsPlans{"c_hyjffa", "hyjffa_bh",
                        "hyjffa_mc, hyjffa_jffs, hyjffa_zt, hyjffa_bhmx, hyjffa_bz, hyjffa_xfje, hyjffa_jf",
                        "hyjffa_bz"};
const Table exclusions{"c_hyjffamx", "hyjffamx_jffabh", "hyjffamx_lx, hyjffamx_bh"};
const Table packages{"c_hyjc", "hyjc_bh", "hyjc_mc, hyjc_zdczje, hyjc_zt", "'最低充值' || trim_scale(hyjc_zdczje)"};
const Table packageItems{"c_hyjcmx", "hyjcmx_hyjcbh",
                         "hyjcmx_cpbh, hyjcmx_lx, hyjcmx_xcxs, hyjcmx_xcxssl, hyjcmx_dckc, hyjcmx_bz"};
const Table discountPlans{"c_yhfa", "yhfa_bh",
                          "yhfa_mc, yhfa_zddzbl, yhfa_jcsdbh, yhfa_sfyxq, yhfa_yxqks, yhfa_yxqjs, yhfa_sfjy",
                          "'整单折扣比例' || trim_scale(yhfa_zddzbl)"};
const Table specialRates{
    "c_yhfamx", "yhfamx_fabh",
    "yhfamx_yhlx, yhfamx_xmbh, yhfamx_dzbl, yhfamx_sftjje, yhfamx_tjje, yhfamx_sftjxm, yhfamx_tjxmbh"};
const Table mealPeriods{"c_jcsd", "jcsd_bh", "jcsd_mc, jcsd_kssj, jcsd_qc, jcsd_mkbh"};
const Table topUpPresets{"c_hycz", "hycz_bh", "hycz_mc, hycz_czje, hycz_zsje",
                         "'充' || trim_scale(hycz_czje) || '送' || trim_scale(hycz_zsje)"};
const Table topUpSettings{"c_hyczqtsz", "qtsz_zdbl", "qtsz_xgzdje"};

// The rows of each table as JSON, all as they were at one moment.
QStringList Download(const std::vector<Table> &tables, const QString &subject)
{
    QStringList columns, received;
    for (const Table &table : tables)
        columns << "(select coalesce(json_agg(r order by id), '[]') from " + table.name + " r)";
    const Error failure("更新" + subject + "出错，请检查网络或远程服务器是否正常！");
    const auto link = ConnectHeadOfficeFromIni();
    if (!link) throw failure;
    try {
        const RecordSet answer = link->OpenSql("select " + columns.join(", "));
        for (size_t table = 0; table < tables.size(); ++table) received << answer.TextAt(0, table);
    } catch (const Error &) {
        throw failure;
    }
    return received;
}

// What was stored before is told beside what came.
class DownloadLog {
public:
    DownloadLog(Transaction &change, const QString &subject, const Table &schemes, const Table *details = nullptr)
        : change_(change), subject_(subject), question_(Question(schemes, details)), before_(Read())
    {
    }

    void Write() const
    {
        std::vector<ChangedValue> values;
        for (const auto &[code, now] : Read()) {
            const auto found = before_.find(code);
            const Scheme was = found == before_.end() ? Scheme() : found->second;
            if (was.content == now.content) continue;
            const QString had = was.name == now.name ? was.terms : was.name + " " + was.terms;
            values.push_back({now.name, had, had == now.terms ? now.terms + "（内容已更改）" : now.terms});
        }
        LogChange(change_, "下载总店设置", subject_, values, setupLogModule);
    }

private:
    struct Scheme {
        QString name, terms, content;
    };

    static QString Question(const Table &schemes, const Table *details)
    {
        const QString lines = details ? QString("(select string_agg(line::text, ' ' order by line::text) "
                                                "from (select %1 from %2 where %3 = %4) line)")
                                            .arg(details->others, details->name, details->key, schemes.key)
                                      : "''";
        return QString("select %1_bh as code, %1_mc as name, %2 as terms, concat(row(%3)::text, %4) as content from %5")
            .arg(schemes.name.mid(2), schemes.terms, schemes.others, lines, schemes.name);
    }
    std::map<QString, Scheme> Read() const
    {
        std::map<QString, Scheme> schemes;
        for (const Row &row : change_.Query(question_))
            schemes[row.Text("code")] = {row.Text("name"), row.Text("terms"), row.Text("content")};
        return schemes;
    }

    Transaction &change_;
    const QString subject_, question_;
    const std::map<QString, Scheme> before_;
};

void StoreSchemes(Transaction &change, const Table &table, const QString &rows)
{
    const QString theirs = "excluded." + QString(table.others).replace(", ", ", excluded.");
    change.Execute(table.Insert() +
                       QString(" on conflict (%1) do update set (%2) = row(%3)").arg(table.key, table.others, theirs),
                   rows);
}

void StoreWithDetails(Transaction &change, const Table &schemes, const Table &details, const QStringList &received)
{
    StoreSchemes(change, schemes, received[0]);
    change.Execute(QString("delete from %1 where %2 in (select %3 from %4)")
                       .arg(details.name, details.key, schemes.key, schemes.Received()),
                   received[0]);
    change.Execute(details.Insert(), received[1]);
}

void DownloadScheme(Database &db, const std::vector<Table> &tables, const QString &subject)
{
    const QStringList received = Download(tables, subject);
    Transaction change(db);
    const bool hasDetails = tables.size() > 1;
    const DownloadLog log(change, subject, tables[0], hasDetails ? &tables[1] : nullptr);
    if (hasDetails) StoreWithDetails(change, tables[0], tables[1], received);
    else StoreSchemes(change, tables[0], received[0]);
    log.Write();
    change.Commit();
}

void DownloadTopUpSettings(Database &db)
{
    const QStringList received = Download({topUpSettings}, "储值设置");
    Transaction change(db);
    const QString question = "select trim_scale(qtsz_zdbl) || case when qtsz_xgzdje <> 0 then '，可修改' else '' end "
                             "from c_hyczqtsz order by id limit 1",
                  before = change.Value(question);
    change.Execute("delete from c_hyczqtsz");
    if (change.Execute(topUpSettings.Insert() + " limit 1", received[0]) == 0)
        change.Execute("insert into c_hyczqtsz default values");
    LogChange(change, "下载总店设置", "储值设置", {{"固定比例", before, change.Value(question)}}, setupLogModule);
    change.Commit();
}

} // namespace

QString DownloadMemberTypes(Database &db)
{
    DownloadScheme(db, {memberTypes}, "会员类型");
    return "更新会员类型完成！";
}

QString DownloadPointsPlans(Database &db)
{
    DownloadScheme(db, {pointsPlans, exclusions}, "会员积分方案");
    return "更新会员积分方案完成！";
}

QString DownloadCountPackages(Database &db)
{
    DownloadScheme(db, {packages, packageItems}, "会员计次计时方案");
    return "更新会员计次计时案完成！";
}

QString DownloadDiscountPlans(Database &db)
{
    const QStringList received = Download({discountPlans, specialRates, mealPeriods}, "优惠方案");
    Transaction change(db);
    const DownloadLog log(change, "优惠方案", discountPlans, &specialRates);
    StoreWithDetails(change, discountPlans, specialRates, received);
    log.Write();
    change.Execute(mealPeriods.Insert() + " where jcsd_bh in (select yhfa_jcsdbh from c_yhfa) on conflict do nothing",
                   received[2]);
    change.Commit();
    return "更新优惠方案完成！";
}

QString DownloadTopUpBonus(Database &db)
{
    DownloadTopUpSettings(db);
    DownloadScheme(db, {topUpPresets}, "储值记录");
    return "更新储值设置完成！";
}
