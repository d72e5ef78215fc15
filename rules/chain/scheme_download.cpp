#include "rules/chain/scheme_download.h"

#include "rules/chain/head_office_link.h"

namespace {

struct Table {
    QString name;
    QString key; // a scheme's code; in a table of details, the code of the scheme that a row belongs to
    QString others;

    QString Columns() const { return key + ", " + others; }
    QString Received() const { return "json_populate_recordset(null::" + name + ", $1)"; }
    QString Insert() const { return QString("insert into %1 (%2) select %2 from %3").arg(name, Columns(), Received()); }
};

const Table memberTypes{"c_hyjb", "hyjb_bh", "hyjb_mc, hyjb_yhfabh, hyjb_jffabh"};
const Table pointsPlans{"c_hyjffa", "hyjffa_bh",
                        "hyjffa_mc, hyjffa_jffs, hyjffa_zt, hyjffa_bhmx, hyjffa_bz, hyjffa_xfje, hyjffa_jf"};
const Table exclusions{"c_hyjffamx", "hyjffamx_jffabh", "hyjffamx_lx, hyjffamx_bh"};
const Table packages{"c_hyjc", "hyjc_bh", "hyjc_mc, hyjc_zdczje, hyjc_zt"};
const Table packageItems{"c_hyjcmx", "hyjcmx_hyjcbh",
                         "hyjcmx_cpbh, hyjcmx_lx, hyjcmx_xcxs, hyjcmx_xcxssl, hyjcmx_dckc, hyjcmx_bz"};
const Table discountPlans{"c_yhfa", "yhfa_bh",
                          "yhfa_mc, yhfa_zddzbl, yhfa_jcsdbh, yhfa_sfyxq, yhfa_yxqks, yhfa_yxqjs, yhfa_sfjy"};
const Table specialRates{
    "c_yhfamx", "yhfamx_fabh",
    "yhfamx_yhlx, yhfamx_xmbh, yhfamx_dzbl, yhfamx_sftjje, yhfamx_tjje, yhfamx_sftjxm, yhfamx_tjxmbh"};
const Table mealPeriods{"c_jcsd", "jcsd_bh", "jcsd_mc, jcsd_kssj, jcsd_qc, jcsd_mkbh"};
const Table topUpPresets{"c_hycz", "hycz_bh", "hycz_mc, hycz_czje, hycz_zsje"};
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
    if (tables.size() == 1) StoreSchemes(change, tables[0], received[0]);
    else StoreWithDetails(change, tables[0], tables[1], received);
    change.Commit();
}

void DownloadTopUpSettings(Database &db)
{
    const QStringList received = Download({topUpSettings}, "储值设置");
    Transaction change(db);
    change.Execute("delete from c_hyczqtsz");
    if (change.Execute(topUpSettings.Insert() + " limit 1", received[0]) == 0)
        change.Execute("insert into c_hyczqtsz default values");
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
    StoreWithDetails(change, discountPlans, specialRates, received);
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
