/*
 * Replaces this house's copies of the head office's schemes, such as member types, points plans
 * and discounts. Table descriptions supply the SQL fragments. Each download first fetches its
 * tables as JSON, then opens a local transaction, lets DownloadLog read the old state, stores the
 * rows, writes the log and commits. Rows of details are stored only when the codes in them mean
 * the same names in both houses; what had to be left out is told to the operator after the commit.
 */
#include "rules/chain/scheme_download.h"

#include "core/system_log.h"
#include "rules/chain/head_office_link.h"

#include <map>

namespace {

struct Table {
    QString name;
    QString key; // a scheme's code; in a table of details, the code of the scheme that a row belongs to
    // Columns are separated by a comma and one space, exactly: StoreSchemes puts its prefixes in
    // by replacing that text. The id isn't listed, so stored rows get one of this house.
    QString others;
    QString names = "'{}'::citext[]"; // of the dishes and categories whose codes stand in a row

    QString Columns() const { return key + ", " + others; }
    // Reads the rows by the local table's own types. Keys without a column here, such as names,
    // are ignored, and a column that the JSON lacks becomes null. The rows must be the statement's
    // first parameter.
    QString Received() const { return "json_populate_recordset(null::" + name + ", $1)"; }
    QString Insert() const { return QString("insert into %1 (%2) select %2 from %3").arg(name, Columns(), Received()); }
};

QString NameOf(const QString &table, const QString &code)
{
    // With "yhfa" and "hyjb_yhfabh" this gives (select yhfa_mc from c_yhfa where yhfa_bh =
    // hyjb_yhfabh). It is null when the code isn't found.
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
// Two names are compared for each row. When yhfamx_sftjxm is 0 the second is '' rather than null,
// because a null would keep the row from being stored.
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
    // One select with a subquery for each table gives them all the same snapshot. The answers keep
    // the order of `tables`, and callers pick them by that position.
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

// What was stored before is told beside what came.
class DownloadLog {
public:
    // `terms` is SQL for what is told of a scheme. Whatever else of it has changed is only mentioned.
    DownloadLog(Transaction &change, const QString &subject, const Table &schemes, const QString &terms,
                const Table *details = nullptr)
        : change_(change), subject_(subject), question_(Question(schemes, terms, details)), before_(Read())
    {
    }

    // Reads the schemes a second time, so it belongs after all changes to them and before the
    // commit. Schemes whose content is unchanged are skipped.
    void Write() const
    {
        std::vector<ChangedValue> values;
        for (const auto &[code, now] : Read()) {
            const auto found = before_.find(code);
            const Scheme was = found == before_.end() ? Scheme() : found->second;
            if (was.content == now.content) continue;
            // The old name is told only when it differs from the new one. If the terms are equal
            // too, the change lies elsewhere in the content, and the remark behind the new terms
            // says so.
            const QString had = was.name == now.name ? was.terms : was.name + " " + was.terms;
            values.push_back({now.name, had, had == now.terms ? now.terms + "（内容已更改）" : now.terms});
        }
        LogChange(change_, "下载总店设置", subject_, values, setupLogModule);
    }

private:
    struct Scheme {
        QString name, terms, content;
    };

    static QString Question(const Table &schemes, const QString &terms, const Table *details)
    {
        // The lines are sorted by their text, so details that merely come back in another order,
        // or with new ids, don't count as a change.
        const QString lines = details ? QString("(select string_agg(line::text, ' ' order by line::text) "
                                                "from (select %1 from %2 where %3 = %4) line)")
                                            .arg(details->others, details->name, details->key, schemes.key)
                                      : "''";
        // Cuts off "c_": the table c_hyjffa has the columns hyjffa_bh and hyjffa_mc.
        return QString("select %1_bh as code, %1_mc as name, %2 as terms, concat(row(%3)::text, %4) as content from %5")
            .arg(schemes.name.mid(2), terms, schemes.others, lines, schemes.name);
    }
    std::map<QString, Scheme> Read() const
    {
        std::map<QString, Scheme> schemes;
        for (const Row &row : change_.Query(question_))
            schemes[row.Text("code")] = {row.Text("name"), row.Text("terms"), row.Text("content")};
        return schemes;
    }

    // The order matters: before_ is filled by Read(), which needs change_ and question_ to be set
    // already.
    Transaction &change_;
    const QString subject_, question_;
    const std::map<QString, Scheme> before_;
};

void StoreSchemes(Transaction &change, const Table &table, const QString &rows)
{
    // "hycz_mc, hycz_czje" becomes "excluded.hycz_mc, excluded.hycz_czje", the values that the
    // insert brought. Schemes that exist only in this house aren't touched.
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
    // Details have no upsert: those of each scheme received are deleted and stored anew, so a line
    // removed at the head office goes here too. Schemes that weren't received keep theirs.
    change.Execute(QString("delete from %1 where %2 in (select %3 from %4)")
                       .arg(details.name, details.key, schemes.key, schemes.Received()),
                   received[0]);
    // `there` holds the names that came along, `here` those that the same codes have in this
    // house. If a code means A there and B here, the row isn't stored and A is returned with its
    // scheme. Two nulls in arrays count as equal, so array_position has to rule them out
    // separately. A name that is null there is left out without being reported. The rows go in by
    // `place`, which keeps the head office's order.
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
    // Several schemes may lack the same dish; it is named once.
    names.removeDuplicates();
    return names.isEmpty() ? QString() : "<br>" + what + "：" + names.join("、") + "。" + consequence;
}

QString NoticeOfDishes(const Rows &missing, const QString &consequence)
{
    return Notice("以下菜类或菜品在本店没有，或编号不同", missing, "<br>" + consequence);
}

QString Finished(const QString &done, const QString &notice)
{
    // Throws although the work is done, so that the operator gets to see the notice. It has to
    // come after the commit, or the exception would take the stored schemes with it.
    return notice.isEmpty() ? done : throw Error(done + notice);
}

void DownloadScheme(Database &db, const Table &schemes, const QString &subject, const QString &terms)
{
    // Fetched before the transaction begins, so no local lock is held while the network is slow.
    const QStringList received = Download(db, {schemes}, subject);
    Transaction change(db);
    // Must exist before the first change, because its constructor reads the old state.
    const DownloadLog log(change, subject, schemes, terms);
    StoreSchemes(change, schemes, received[0]);
    log.Write();
    change.Commit();
}

void DownloadTopUpSettings(Database &db)
{
    const QStringList received = Download(db, {topUpSettings}, "储值设置");
    Transaction change(db);
    const QString question = "select trim_scale(qtsz_zdbl) || case when qtsz_xgzdje <> 0 then '，可修改' else '' end "
                             "from c_hyczqtsz order by id limit 1",
                  before = change.Value(question);
    // The table is replaced as a whole by one row at most. If the head office sent none, a row of
    // defaults takes its place, so the table isn't left empty.
    change.Execute("delete from c_hyczqtsz");
    if (change.Execute(topUpSettings.Insert() + " limit 1", received[0]) == 0)
        change.Execute("insert into c_hyczqtsz default values");
    LogChange(change, "下载总店设置", "储值设置", {{"固定比例", before, change.Value(question)}}, setupLogModule);
    change.Commit();
}

} // namespace

QString DownloadMemberTypes(Database &db)
{
    // The names of the plans are looked up in this house. concat passes over nulls, so for a plan
    // that isn't here the log shows the bare label; the code is stored regardless.
    DownloadScheme(db, memberTypes, "会员类型",
                   "concat('优惠：', " + NameOf("yhfa", "hyjb_yhfabh") + ", ' 积分：', " +
                       NameOf("hyjffa", "hyjb_jffabh") + ")");
    return "更新会员类型完成！";
}

QString DownloadPointsPlans(Database &db)
{
    const QStringList received = Download(db, {pointsPlans, exclusions}, "会员积分方案");
    Transaction change(db);
    const DownloadLog log(change, "积分方案", pointsPlans, "hyjffa_bz", &exclusions);
    const Rows missing = StoreWithDetails(change, pointsPlans, exclusions, received);
    log.Write();
    change.Commit();
    return Finished("更新会员积分方案完成！", NoticeOfDishes(missing, "消费它们仍然积分。"));
}

QString DownloadCountPackages(Database &db)
{
    const QStringList received = Download(db, {packages, packageItems}, "会员计次计时方案");
    Transaction change(db);
    const DownloadLog log(change, "计次计时方式", packages, "'最低充值' || trim_scale(hyjc_zdczje)", &packageItems);
    const Rows missing = StoreWithDetails(change, packages, packageItems, received);
    // Comes after the upsert, which would otherwise set hyjc_zt back to the head office's value,
    // and before the log, which compares that column as well.
    change.Execute("update c_hyjc set hyjc_zt = 0 where hyjc_bh = any($1::citext[])", TextsOf(missing, "code"));
    log.Write();
    change.Commit();
    return Finished("更新会员计次计时案完成！", NoticeOfDishes(missing, "含有它们的套餐已禁用。"));
}

QString DownloadDiscountPlans(Database &db)
{
    const QStringList received = Download(db, {discountPlans, specialRates, mealPeriods}, "优惠方案");
    Transaction change(db);
    const DownloadLog log(change, "优惠方案", discountPlans, "'整单折扣比例' || trim_scale(yhfa_zddzbl)",
                          &specialRates);
    const Rows missing = StoreWithDetails(change, discountPlans, specialRates, received);
    // Needs the plans to be stored already, since it adds only periods that one of them uses. A
    // period whose code exists here keeps its own name and times.
    change.Execute(mealPeriods.Insert() + " where jcsd_bh in (select yhfa_jcsdbh from c_yhfa) on conflict do nothing",
                   received[2]);
    // A plan whose period code means "lunch" there and "dinner" here would apply at the wrong
    // time, so it gets yhfa_sfjy = 1. Periods just inserted have equal names and don't match. Only
    // plans from this download are touched, not the house's own.
    const Rows atOtherTimes = change.Query(
        "update c_yhfa set yhfa_sfjy = 1 from json_populate_recordset(null::c_jcsd, $1) theirs join c_jcsd ours "
        "using (jcsd_bh) where yhfa_jcsdbh = jcsd_bh and ours.jcsd_mc <> theirs.jcsd_mc and yhfa_bh in "
        "(select yhfa_bh from json_populate_recordset(null::c_yhfa, $2)) returning yhfa_mc as name",
        received[2], received[0]);
    log.Write();
    change.Commit();
    return Finished("更新优惠方案完成！", NoticeOfDishes(missing, "它们单独的折扣没有下载。") +
                                              Notice("以下方案的就餐时段与本店不同，已停用", atOtherTimes));
}

QString DownloadTopUpBonus(Database &db)
{
    // Each of the two commits by itself: if the second fails, the settings of the first remain.
    DownloadTopUpSettings(db);
    DownloadScheme(db, topUpPresets, "储值记录", "'充' || trim_scale(hycz_czje) || '送' || trim_scale(hycz_zsje)");
    return "更新储值设置完成！";
}
