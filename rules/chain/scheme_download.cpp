#include "rules/chain/scheme_download.h"

#include "rules/chain/head_office_link.h"

namespace {

struct Table {
    QString name;
    QString key; // a scheme's code; in a table of details, the code of the scheme that a row belongs to
    QString others;
    QString names = "'{}'::citext[]"; // of the dishes and categories whose codes stand in a row

    QString Columns() const { return key + ", " + others; }
    QString Received() const { return "json_populate_recordset(null::" + name + ", $1)"; }
    QString Insert() const { return QString("insert into %1 (%2) select %2 from %3").arg(name, Columns(), Received()); }
};

QString NameOf(const QString &table, const QString &code)
{
    return QString("(select %1_mc from c_%1 where %1_bh = %2)").arg(table, code);
}

const Table memberTypes{"c_hyjb", "hyjb_bh", "hyjb_mc, hyjb_yhfabh, hyjb_jffabh"};
const Table pointsPlans{"c_hyjffa", "hyjffa_bh",
                        "hyjffa_mc, hyjffa_jffs, hyjffa_zt, hyjffa_bhmx, hyjffa_bz, hyjffa_xfje, hyjffa_jf"};
const Table exclusions{"c_hyjffamx", "hyjffamx_jffabh", "hyjffamx_lx, hyjffamx_bh",
                       "array[case hyjffamx_lx when 0 then " + NameOf("cpxl", "hyjffamx_bh") + " else " +
                           NameOf("cpxx", "hyjffamx_bh") + " end]"};
const Table packages{"c_hyjc", "hyjc_bh", "hyjc_mc, hyjc_zdczje, hyjc_zt"};
const Table packageItems{"c_hyjcmx", "hyjcmx_hyjcbh",
                         "hyjcmx_cpbh, hyjcmx_lx, hyjcmx_xcxs, hyjcmx_xcxssl, hyjcmx_dckc, hyjcmx_bz",
                         "array[" + NameOf("cpxx", "hyjcmx_cpbh") + "]"};
const Table discountPlans{"c_yhfa", "yhfa_bh",
                          "yhfa_mc, yhfa_zddzbl, yhfa_jcsdbh, yhfa_sfyxq, yhfa_yxqks, yhfa_yxqjs, yhfa_sfjy"};
const Table specialRates{
    "c_yhfamx", "yhfamx_fabh",
    "yhfamx_yhlx, yhfamx_xmbh, yhfamx_dzbl, yhfamx_sftjje, yhfamx_tjje, yhfamx_sftjxm, yhfamx_tjxmbh",
    "array[case yhfamx_yhlx when 0 then " + NameOf("cpdl", "yhfamx_xmbh") + " when 1 then " +
        NameOf("cpxl", "yhfamx_xmbh") + " else " + NameOf("cpxx", "yhfamx_xmbh") +
        " end, case when yhfamx_sftjxm = 0 then '' else " + NameOf("cpxx", "yhfamx_tjxmbh") + " end]"};
const Table mealPeriods{"c_jcsd", "jcsd_bh", "jcsd_mc, jcsd_kssj, jcsd_qc, jcsd_mkbh"};
const Table topUpPresets{"c_hycz", "hycz_bh", "hycz_mc, hycz_czje, hycz_zsje"};
const Table topUpSettings{"c_hyczqtsz", "qtsz_zdbl", "qtsz_xgzdje"};

// The rows of each table as JSON, all as they were at one moment.
QStringList Download(Database &db, const std::vector<Table> &tables, const QString &subject)
{
    QStringList columns, received;
    for (const Table &table : tables)
        columns << "(select coalesce(json_agg(r order by id), '[]') from (select *, " + table.names +
                       " as names from " + table.name + ") r)";
    const QString failure = "更新" + subject + "出错，请检查网络或远程服务器是否正常！";
    const auto link = ConnectHeadOfficeFromIni();
    if (!link) throw Error(failure);
    AtHeadOffice(*link, db, failure, [&] {
        const RecordSet answer = link->OpenSql("select " + columns.join(", "));
        for (size_t table = 0; table < tables.size(); ++table) received << answer.TextAt(0, table);
    });
    return received;
}

void StoreSchemes(Transaction &change, const Table &table, const QString &rows)
{
    const QString theirs = "excluded." + QString(table.others).replace(", ", ", excluded.");
    change.Execute(table.Insert() +
                       QString(" on conflict (%1) do update set (%2) = row(%3)").arg(table.key, table.others, theirs),
                   rows);
}

// Each house gives its dishes and categories codes of its own. A row that means something else here is left out, and so
// is one of something that is gone there. Returns the schemes that lack something now (code) and its name (name).
Rows StoreWithDetails(Transaction &change, const Table &schemes, const Table &details, const QStringList &received)
{
    StoreSchemes(change, schemes, received[0]);
    change.Execute(QString("delete from %1 where %2 in (select %3 from %4)")
                       .arg(details.name, details.key, schemes.key, schemes.Received()),
                   received[0]);
    return change.Query(QString(R"sql(
        with theirs as materialized (
            select place, mine.*, %4 as here, array(select json_array_elements_text(one -> 'names'))::citext[] as there
              from json_array_elements($1) with ordinality given (one, place),
                   json_populate_record(null::%1, one) mine),
        stored as (insert into %1 (%2) select %2 from theirs where here = there and array_position(there, null) is null
                    order by place)
        select %3 as code, name
          from theirs, lateral (select name from unnest(there, here) names (name, own)
                                 where name is distinct from own limit 1) missing
         where name is not null order by place)sql")
                            .arg(details.name, details.Columns(), details.key, details.names),
                        received[1]);
}

// What the operator should know of a download that is done: what isn't there, and what that means. Mostly nothing.
QString Notice(const QString &what, const Rows &missing, const QString &consequence = {})
{
    QStringList names = TextsOf(missing, "name");
    names.removeDuplicates();
    return names.isEmpty() ? QString() : "<br>" + what + "：" + names.join("、") + "。" + consequence;
}

QString NoticeOfDishes(const Rows &missing, const QString &consequence)
{
    return Notice("以下菜类或菜品在本店没有，或编号不同", missing, "<br>" + consequence);
}

QString Finished(const QString &done, const QString &notice)
{
    return notice.isEmpty() ? done : throw Error(done + notice);
}

void DownloadScheme(Database &db, const Table &schemes, const QString &subject)
{
    const QStringList received = Download(db, {schemes}, subject);
    Transaction change(db);
    StoreSchemes(change, schemes, received[0]);
    change.Commit();
}

void DownloadTopUpSettings(Database &db)
{
    const QStringList received = Download(db, {topUpSettings}, "储值设置");
    Transaction change(db);
    change.Execute("delete from c_hyczqtsz");
    if (change.Execute(topUpSettings.Insert() + " limit 1", received[0]) == 0)
        change.Execute("insert into c_hyczqtsz default values");
    change.Commit();
}

} // namespace

QString DownloadMemberTypes(Database &db)
{
    DownloadScheme(db, memberTypes, "会员类型");
    return "更新会员类型完成！";
}

QString DownloadPointsPlans(Database &db)
{
    const QStringList received = Download(db, {pointsPlans, exclusions}, "会员积分方案");
    Transaction change(db);
    const Rows missing = StoreWithDetails(change, pointsPlans, exclusions, received);
    change.Commit();
    return Finished("更新会员积分方案完成！", NoticeOfDishes(missing, "消费它们仍然积分。"));
}

QString DownloadCountPackages(Database &db)
{
    const QStringList received = Download(db, {packages, packageItems}, "会员计次计时方案");
    Transaction change(db);
    const Rows missing = StoreWithDetails(change, packages, packageItems, received);
    change.Execute("update c_hyjc set hyjc_zt = 0 where hyjc_bh = any($1::citext[])", TextsOf(missing, "code"));
    change.Commit();
    return Finished("更新会员计次计时案完成！", NoticeOfDishes(missing, "含有它们的套餐已禁用。"));
}

QString DownloadDiscountPlans(Database &db)
{
    const QStringList received = Download(db, {discountPlans, specialRates, mealPeriods}, "优惠方案");
    Transaction change(db);
    const Rows missing = StoreWithDetails(change, discountPlans, specialRates, received);
    change.Execute(mealPeriods.Insert() + " where jcsd_bh in (select yhfa_jcsdbh from c_yhfa) on conflict do nothing",
                   received[2]);
    const Rows atOtherTimes = change.Query(
        "update c_yhfa set yhfa_sfjy = 1 from json_populate_recordset(null::c_jcsd, $1) theirs join c_jcsd ours "
        "using (jcsd_bh) where yhfa_jcsdbh = jcsd_bh and ours.jcsd_mc <> theirs.jcsd_mc and yhfa_bh in "
        "(select yhfa_bh from json_populate_recordset(null::c_yhfa, $2)) returning yhfa_mc as name",
        received[2], received[0]);
    change.Commit();
    return Finished("更新优惠方案完成！", NoticeOfDishes(missing, "它们单独的折扣没有下载。") +
                                              Notice("以下方案的就餐时段与本店不同，已停用", atOtherTimes));
}

QString DownloadTopUpBonus(Database &db)
{
    DownloadTopUpSettings(db);
    DownloadScheme(db, topUpPresets, "储值记录");
    return "更新储值设置完成！";
}
