/*
 * Two queries over saved bills give texts for the operator; the first flags each line and builds
 * one list of names per flag.
 */
#include "rules/ordering/open_items.h"

#include "rules/ordering/order_line.h"

QString OpenItemsOn(Sql &sql, const QString &bill)
{
    // A set menu with two missing parts gives two rows, each with the name of its part. The test
    // for an empty bkkd_zdbh keeps bills without a common number apart; then only the bill itself
    // matches.
    const Rows items = sql.Query(
        "select case when bkkd_bh = $1 then '' else '[' || bkkd_zctmc || ']' end || coalesce(bkkdtc_tccpmc, "
        "bkkdmx_cpmc) as name, $2 in (bkkdmx_cpzt, bkkdtc_cpzt) and bkkdmx_cpzje <> 0 as missing, "
        "bkkdmx_sfxycz = 1 and bkkdmx_sfycz = 0 and bkkdmx_sftc = 0 and mod(bkkdmx_cpsl, 0.5) = 0 as not_weighed, "
        "bkkdmx_sfsjc = 1 and bkkdmx_cpdj = 0 as without_price "
        "from c_bkkd join c_bkkdmx line on bkkdmx_bh = bkkd_bh "
        "left join c_bkkdtc on bkkdtc_mxid = line.id and bkkdtc_cpzt = $2 "
        "where bkkd_sfzd = 1 and (bkkd_bh = $1 or bkkd_zdbh = (select bkkd_zdbh from c_bkkd where bkkd_bh = $1 "
        "and bkkd_zdbh <> '')) and bkkdmx_cpywzt = $3 and bkkdmx_cphcsl > 0 order by c_bkkd.id, line.id",
        bill, int(ServingState::Missing), int(LineKind::Normal));
    QStringList open;
    for (const auto &[column, what] :
         {std::pair{"missing", "缺菜，仍在收费："}, {"not_weighed", "尚未称重："}, {"without_price", "尚未定价："}}) {
        QStringList names;
        for (const Row &item : items)
            if (item.Flag(column)) names << item.Trimmed("name");
        // The join and repeated orders may give one name several times.
        names.removeDuplicates();
        if (!names.isEmpty()) open << what + names.join("、");
    }
    return open.join("<br>");
}

QString AgreedDishesOn(Sql &sql, const QString &bill)
{
    // Trimming comes before distinct, so names that differ only in outer spaces count once.
    return sql.Value("select string_agg(distinct btrim(bkkdmx_cpmc), '、') from c_bkkdmx "
                     "where bkkdmx_bh = $1 and bkkdmx_sfxy = 1 and bkkdmx_cphcsl > 0",
                     bill);
}
