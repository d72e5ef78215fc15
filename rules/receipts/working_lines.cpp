/*
 * Turns the lines of a settlement into receipt lines and stores the result in c_tempxpsj. The
 * lines are made first, then given their category names, then added up, and the added-up list is
 * what gets both stored and returned. Stored rows belong to an operator (czy), so each call
 * replaces those of the operator logged in at dm and leaves the others alone.
 */
#include "rules/receipts/working_lines.h"

#include "core/gbk_text.h"
#include "core/insert_rows.h"
#include "core/quantities.h"
#include "rules/receipts/bill_lines.h"

namespace {

void NameCategories(Database &db, std::vector<ReceiptLine> &lines)
{
    std::map<QString, QString, CodeOrder> names;
    for (const Row &row : db.Query("select cpdl_bh, cpdl_mc from c_cpdl"))
        names[row.Trimmed("cpdl_bh")] = row.Trimmed("cpdl_mc");
    for (ReceiptLine &line : lines) {
        // An added line gets the same fixed text for both names. For other lines only the big
        // category is looked up here, and a code that c_cpdl lacks yields an empty name.
        if (line.isAdded) line.smallCategory = line.bigCategory = addedByHouse;
        else line.bigCategory = names[line.bigCategoryCode];
    }
}

void Keep(Database &db, const std::vector<ReceiptLine> &lines, const QString &operatorName)
{
    QJsonArray rows;
    for (const ReceiptLine &line : lines)
        rows << QJsonObject{{"ctmc", line.table},
                            {"xmbh", line.dish},
                            {"xmmc", FitWidth(line.mark + line.name, screenNameWidth).trimmed()},
                            {"xmsl", Json(line.quantity)},
                            {"xmdw", line.unit},
                            {"xmyj", Json(line.price)},
                            {"xmdj", Json(line.discountedPrice)},
                            {"xmdzl", Json(line.rate)},
                            {"xmje_zq", Json(line.amount)},
                            {"xmje_zh", Json(line.discountedAmount)},
                            {"xmyhje", Json(line.saving)},
                            {"xmdlbh", line.bigCategoryCode},
                            {"xmxlbh", line.smallCategoryCode},
                            {"xmdlmc", line.bigCategory},
                            {"xmxlmc", line.smallCategory},
                            {"czy", operatorName}};
    Transaction change(db);
    // Holds for this transaction alone. The commit then doesn't wait for the disk, so a crash of
    // the server may lose the newest rows, but never half of them.
    change.Execute("set local synchronous_commit to off");
    // Deleting and inserting share one transaction, so other sessions see either the old list or
    // the new one.
    change.Execute("delete from c_tempxpsj where czy = $1", operatorName);
    InsertRows(change, "c_tempxpsj", rows);
    // The inserted rows carry no xmtxm; it is looked up by dish number, and a line unknown to
    // c_cpxx keeps what the insert left there.
    change.Execute("update c_tempxpsj set xmtxm = cpxx_txm from c_cpxx where czy = $1 and cpxx_bh = xmbh",
                   operatorName);
    change.Commit();
}

} // namespace

std::vector<ReceiptLine> WorkingLines(tdm &dm, const Settlement &settlement, const DetailSetting &setting)
{
    std::vector<ReceiptLine> lines;
    // The setting decides which quantity counts: the full one with foodback, otherwise what
    // remains.
    for (const SettlementLine &line : settlement.Lines())
        lines.push_back(
            ReceiptLine::Of(line, setting.MarkOf(line.kind), setting.foodback ? line.quantity : line.remaining));
    NameCategories(dm.db, lines);
    lines = AddUp(lines, setting);
    Keep(dm.db, lines, dm.login.OperatorName);
    return lines;
}
