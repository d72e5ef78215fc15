/*
 * Books what operators take and pay back in c_skjl, and finds the money that no handover has
 * counted. Repayments are rows like the takings, with the sign turned, so plain sums over the
 * table give what is left. Find treats a row as open while its skjl_jbid is null.
 */
#include "rules/staff/money_taken.h"

#include "core/insert_rows.h"
#include "core/moment_text.h"

void BookMoney(Transaction &change, const MoneyTaken &taken, const LoginState &login)
{
    QJsonArray rows;
    // Parts of 0 leave no row; amounts below 0 are booked like the others.
    for (const MoneyTaken::Part &part : taken.parts)
        if (part.amount != Money{})
            rows << QJsonObject{
                {"skjl_czyid", login.OperatorId}, {"skjl_czy", login.OperatorName}, {"skjl_rq", MinuteText()},
                {"skjl_lx", taken.source},        {"skjl_djbh", taken.document},    {"skjl_hybh", taken.member},
                {"skjl_fkfs", int(part.sum)},     {"skjl_je", Json(part.amount)},   {"skjl_bz", part.note}};
    InsertRowsLater(change, "c_skjl", rows);
}

void PayMoneyBack(Transaction &change, const QStringList &documents, const QString &why, const LoginState &login)
{
    // Books the opposite of what is left for each source, document and way to pay: 100 taken and
    // 30 already paid back give one row of -70. What has been paid back in full sums to 0 and is
    // skipped by the having clause. The new rows belong to the operator in `login`, so they count
    // in his handover.
    change.ExecuteLater(
        "insert into c_skjl (skjl_czyid, skjl_czy, skjl_rq, skjl_lx, skjl_djbh, skjl_hybh, skjl_fkfs, skjl_je, "
        "skjl_bz) select $1, $2, $3, skjl_lx, skjl_djbh, max(skjl_hybh), skjl_fkfs, -sum(skjl_je), $5 from c_skjl "
        "where skjl_djbh = any($4::citext[]) group by skjl_lx, skjl_djbh, skjl_fkfs having sum(skjl_je) <> 0",
        login.OperatorId, login.OperatorName, MinuteText(), documents, why);
}

QString NotHandedOver::Text() const
{
    QStringList parts;
    // Sums of 0 are left out, so the text is empty when all three are 0.
    for (const auto &[what, amount] : {std::pair{"现金", cash}, {"非现金收款", others}, {"备用金", floats}})
        if (amount != Money{}) parts << what + amount.Text() + "元";
    return parts.join("、");
}

std::vector<NotHandedOver> NotHandedOver::Find(Sql &sql, std::optional<qint64> operatorId)
{
    std::vector<NotHandedOver> operators;
    // Cash is number 0; others are the numbers above it and below Charged, 1 to 5, so the sums
    // that are no money stay out. Floats count only from handovers with a higher id than his own
    // last one: a float from handover 7 is gone once he hands over in 8. If he never did, the
    // limit is 0 and all count. A null id lets every operator through, and the final comparison
    // drops those with nothing open.
    for (const Row &row : sql.Query(
             "select * from (select id, czy_mc, "
             "(select coalesce(sum(skjl_je), 0) from c_skjl where skjl_jbid is null and skjl_czyid = c_czy.id "
             "and skjl_fkfs = $2) as cash, "
             "(select coalesce(sum(skjl_je), 0) from c_skjl where skjl_jbid is null and skjl_czyid = c_czy.id "
             "and skjl_fkfs > $2 and skjl_fkfs < $3) as others, "
             "(select coalesce(sum(jbgl_xfyyk), 0) from c_jbgl where jbgl_xczyid = c_czy.id and id > "
             "(select coalesce(max(id), 0) from c_jbgl where jbgl_jczyid = c_czy.id)) as floats "
             "from c_czy where $1::bigint is null or id = $1) operators where (cash, others, floats) <> (0, 0, 0) "
             "order by id",
             operatorId ? SqlValue(*operatorId) : SqlValue(std::nullopt), int(ShiftSum::Cash), int(ShiftSum::Charged)))
        operators.push_back(
            {row.Id(), row.Trimmed("czy_mc"), row.Amount("cash"), row.Amount("others"), row.Amount("floats")});
    return operators;
}

void MustBeAsShown(const QString &what, Money shown, Money stored)
{
    // A difference in either direction refuses the operation, so call this before anything is
    // committed.
    if (stored != shown)
        throw Error(what + "已被其他操作员改为" + stored.Text() + "元，本次操作没有保存。请退出后重新操作！");
}
