#include "rules/receipts/working_lines.h"

#include "core/gbk_text.h"
#include "core/insert_rows.h"
#include "core/quantities.h"
#include "rules/receipts/bill_lines.h"

namespace {

ReceiptLine WorkingLine(const SettlementLine &line, const DetailSetting &setting)
{
    const Quantity quantity = setting.foodback ? line.quantity : line.remaining;
    const bool isAdded = line.origin != SettlementLine::Ordered;
    return {.dish = line.dish,
            .mark = setting.MarkOf(line.IsGift(), line.quantity),
            .name = line.name,
            .unit = line.unit,
            .price = line.price,
            .discountedPrice = line.FinalPrice(),
            .rate = line.rate,
            .quantity = quantity,
            .amount = line.price.Times(quantity),
            .discountedAmount = line.FinalPrice().Times(quantity),
            .saving = (line.price - line.FinalPrice()).Times(quantity),
            .smallCategory = isAdded ? addedByHouse : line.categoryName,
            .smallCategoryCode = line.category,
            .bigCategoryCode = line.bigCategory,
            .table = line.tableName,
            .isAdded = isAdded};
}

void NameBigCategories(Database &db, std::vector<ReceiptLine> &lines)
{
    std::map<QString, QString, CodeOrder> names;
    for (const Row &row : db.Query("select cpdl_bh, cpdl_mc from c_cpdl"))
        names[row.Trimmed("cpdl_bh")] = row.Trimmed("cpdl_mc");
    for (ReceiptLine &line : lines) line.bigCategory = line.isAdded ? addedByHouse : names[line.bigCategoryCode];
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
    change.Execute("set local synchronous_commit to off");
    change.Execute("delete from c_tempxpsj where czy = $1", operatorName);
    InsertRows(change, "c_tempxpsj", rows);
    change.Execute("update c_tempxpsj set xmtxm = cpxx_txm from c_cpxx where czy = $1 and cpxx_bh = xmbh",
                   operatorName);
    change.Commit();
}

} // namespace

std::vector<ReceiptLine> WorkingLines(tdm &dm, const Settlement &settlement, const DetailSetting &setting)
{
    std::vector<ReceiptLine> lines;
    for (const SettlementLine &line : settlement.Lines()) lines.push_back(WorkingLine(line, setting));
    NameBigCategories(dm.db, lines);
    lines = AddUp(lines, setting);
    Keep(dm.db, lines, dm.login.OperatorName);
    return lines;
}
