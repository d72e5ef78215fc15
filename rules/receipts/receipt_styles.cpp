/*
 * Stores receipt styles in c_xpys2 and each operator's working copy in c_tempxp. RowsOf turns a
 * style into a JSON array, which PostgreSQL unpacks again through `givenRows`, so one statement
 * writes all items of a style. Save merges the operator's changes into what is stored by then,
 * while SaveAs relies on the database to refuse a name that is taken.
 */
#include "rules/receipts/receipt_styles.h"

#include "core/insert_rows.h"

#include <QJsonDocument>

namespace {

const QString columns = "xpys2_mc, xpys2_kd, xpys2_nr, xpys2_nrsfxs, xpys2_nrcd, xpys2_nrszh, xpys2_nrsx";
// The JSON keys must be the column names of c_xpys2, since the records are filled by name. The
// JSON is $1 in each statement that uses this.
const QString givenRows = "json_populate_recordset(null::c_xpys2, $1) given";

// For `givenRows`: one for each item, in their order.
QString RowsOf(const QString &name, const ReceiptStyle &style)
{
    QJsonArray rows;
    // `item` runs beside the cells and gives each its key, so Keys and the cells must have the
    // same order and length.
    for (qsizetype item = 0; const ReceiptStyle::Cell &cell : style.items)
        rows << QJsonObject{
            {"xpys2_mc", name.trimmed()},       {"xpys2_kd", style.width},  {"xpys2_nr", ReceiptStyle::Keys()[item++]},
            {"xpys2_nrsfxs", Json(cell.shown)}, {"xpys2_nrcd", cell.width}, {"xpys2_nrszh", cell.line},
            {"xpys2_nrsx", cell.place}};
    return QString::fromUtf8(QJsonDocument(rows).toJson(QJsonDocument::Compact));
}

} // namespace

bool ReceiptStyles::IsBuiltIn(const QString &name) const
{
    // The select has no columns, as only the presence of a row counts.
    return db_.First("select from c_xpys2 where xpys2_mc = $1 and xpys2_xtnz = 1", name).has_value();
}

void ReceiptStyles::Save(const QString &name, const ReceiptStyle &style, const ReceiptStyle &before)
{
    Transaction change(db_);
    // The rows are read again and locked until the commit, so nobody can change them between this
    // merge and the update.
    auto stored = ReceiptStyle::From(change.Query(ReceiptStyle::question + " for update", name));
    if (!stored) throw Error("小票样式[" + name + "]已被其他操作员删除，无法保存！");
    // Only what differs from `before` replaces the stored value. If another operator has meanwhile
    // set the width from 40 to 48 and this one only moved a cell, the 48 stays.
    if (style.width != before.width) stored->width = style.width;
    // A cell is compared and taken as a whole, so a new width also brings this operator's line,
    // place and visibility for that cell.
    for (size_t item = 0; item < style.items.size(); ++item)
        if (style.items[item] != before.items[item]) stored->items[item] = style.items[item];
    // Rows are matched by style name and item, and none are added.
    change.Execute("update c_xpys2 stored set (xpys2_kd, xpys2_nrsfxs, xpys2_nrcd, xpys2_nrszh, xpys2_nrsx) = "
                   "(given.xpys2_kd, given.xpys2_nrsfxs, given.xpys2_nrcd, given.xpys2_nrszh, given.xpys2_nrsx) from " +
                       givenRows + " where stored.xpys2_mc = given.xpys2_mc and stored.xpys2_nr = given.xpys2_nr",
                   RowsOf(name, *stored));
    change.Commit();
}

void ReceiptStyles::SaveAs(const QString &name, const ReceiptStyle &style)
{
    try {
        db_.Change("insert into c_xpys2 (" + columns + ") select " + columns + " from " + givenRows,
                   RowsOf(name, style));
    } catch (const DatabaseError &error) {
        // The insert itself finds the duplicate, so two operators who choose the same name at once
        // can't both succeed. Other database errors pass on unchanged.
        if (error.IsDuplicate()) throw Error("小票格式名称[" + name + "]已经存在，请使用其它名称！");
        throw;
    }
}

void ReceiptStyles::Remove(const QString &name)
{
    // The condition on xpys2_xtnz leaves a built-in style in place even if the caller didn't ask
    // IsBuiltIn.
    db_.Change("delete from c_xpys2 where xpys2_mc = $1 and xpys2_xtnz = 0", name);
}

void ReceiptStyles::KeepWorkingCopy(const QString &operatorName, const QString &name, const ReceiptStyle &style)
{
    // Both statements share one transaction, so a failing insert leaves the operator's previous
    // copy as it was.
    Transaction change(db_);
    change.Execute("delete from c_tempxp where xpys2_czy = $1", operatorName);
    // The operator is $2 here, because `givenRows` already takes $1.
    change.Execute("insert into c_tempxp (xpys2_czy, " + columns + ") select $2, " + columns + " from " + givenRows,
                   RowsOf(name, style), operatorName);
    change.Commit();
}
