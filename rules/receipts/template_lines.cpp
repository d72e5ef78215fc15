/*
 * Prepares the rows of a bill for its template, either from the stored settlement or from the one
 * on the settlement screen. The stored one is summed up by the database, the other line by line
 * through RowFor. Both end in WithBarcodes, which looks up the barcodes and lets ValuesOf name the
 * values. The samples come from c_xpsj and get made-up barcodes.
 */
#include "rules/receipts/template_lines.h"

#include "core/gbk_text.h"
#include "core/quantities.h"
#include "rules/receipts/bill_lines.h"

#include <algorithm>

namespace {

using Lines = std::vector<ReceiptLine>;
using Names = std::map<QString, QString, CodeOrder>; // by code

// Expects the columns `code` and `name`. Codes are trimmed, so blanks at their end don't matter,
// and if a code comes twice the last name stays.
Names NamesOf(const Rows &rows)
{
    Names names;
    for (const Row &row : rows) names[row.Trimmed("code")] = row.Trimmed("name");
    return names;
}

ReportData::Values ValuesOf(const ReceiptLine &line, const QString &barcode)
{
    // The keys are the names that a template refers to, so renaming one here empties that field on
    // existing templates.
    return {{"项目编号", line.dish},
            {"项目条形码", barcode},
            {"项目名称", line.mark + line.name},
            {"项目单位", line.unit},
            {"折前单价", line.price.Text()},
            {"折后单价", line.discountedPrice.Text()},
            {"项目折扣", line.rate.Shortest()},
            {"项目数量", line.quantity.Shortest()},
            {"折前金额", line.amount.Text()},
            {"折后金额", line.discountedAmount.Text()},
            {"优惠金额", line.saving.Text()},
            {"项目大类编号", line.bigCategoryCode},
            {"项目小类编号", line.smallCategoryCode},
            {"项目大类名称", line.bigCategory},
            {"项目小类名称", line.smallCategory}};
}

std::vector<ReportData::Values> WithBarcodes(Database &db, const Lines &lines)
{
    QStringList dishes;
    for (const ReceiptLine &line : lines) dishes << line.dish;
    // One query fetches the barcodes of all dishes. The cast to citext makes the comparison ignore
    // case.
    Names barcodes = NamesOf(
        db.Query("select cpxx_bh as code, cpxx_txm as name from c_cpxx where cpxx_bh = any($1::citext[])", dishes));
    std::vector<ReportData::Values> rows;
    // A dish without a barcode row, such as a fee, gets an empty text from the map.
    for (const ReceiptLine &line : lines) rows.push_back(ValuesOf(line, barcodes[line.dish]));
    return rows;
}

// What is the same and costs the same is one row; what adds up to nothing is none.
const QString sumsOfDishes =
    "select case when $2 = 0 then 0 else bkkdmx_cpywzt end as kind, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpdw, "
    "bkkdmx_cpdj, case when bkkdmx_cpywzt = 2 then 0 else bkkdmx_cpdzdj end as bkkdmx_cpdzdj, bkkdmx_cpdzl, "
    "bkkdmx_cpxlbh, cpxl_mc, cpdl_mc, cpxl_ssdlbh as bkkdmx_cpdlbh, sum(bkkdmx_cpsl) as bkkdmx_cpsl, "
    "min(bkkdmx_kssj) as bkkdmx_kssj, '' as bkkd_zctmc from c_bkkd join c_bkkdmx on bkkdmx_bh = bkkd_bh "
    "left join c_cpxl on cpxl_bh = bkkdmx_cpxlbh left join c_cpdl on cpdl_bh = cpxl_ssdlbh "
    "where bkkd_jzdbh = $1 group by 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11 having sum(bkkdmx_cpsl) <> 0 "
    "order by min(c_bkkdmx.id)";

// Without `marks` the query sets each kind to 0, so lines of 3 and -1 that agree in everything
// else become one row of 2. With `marks` the kind keeps them apart. Lines of kind 2 have a
// discounted price of 0 in either case, so they don't merge with lines that cost something.
Lines DishesOf(Database &db, const QString &settlement, bool marks)
{
    Lines lines;
    for (const Row &row : db.Query(sumsOfDishes, settlement, marks))
        lines.push_back(ReceiptLine::Of(row, MarkOf(LineKind(row.Int("kind")))));
    return lines;
}

// The row that takes this line of the settlement screen. Rates that agree in their thousandths are the same.
ReceiptLine &RowFor(Lines &rows, const SettlementLine &line, const QString &name)
{
    // The division drops the last digit: 8881 and 8889 units both give 888 and share a row, while
    // 8890 gives 889.
    const auto thousandths = [](Rate rate) { return rate.Units() / 10; };
    const auto same = std::find_if(rows.begin(), rows.end(), [&](const ReceiptLine &row) {
        return SameCode(row.dish, line.dish) && row.name == name && thousandths(row.rate) == thousandths(line.rate);
    });
    // The reference holds only until the next row is added to `rows`, so the caller must be done
    // with it before it asks for another.
    if (same != rows.end()) return *same;
    rows.push_back(ReceiptLine::Of(line, "", {}));
    // The name may carry a mark that `line.name` lacks, and later lines are compared with this
    // one.
    rows.back().name = name;
    return rows.back();
}

} // namespace

std::vector<ReportData::Values> TemplateLines(Database &db, const QString &settlement, bool marks, bool inOrderOfTime)
{
    Lines lines = DishesOf(db, settlement, marks);
    // Fees are added before the sorting, so they take part in it. Rows with the same time keep
    // their order, as the sort is stable.
    AddFees(db, settlement, lines);
    if (inOrderOfTime) std::ranges::stable_sort(lines, {}, &ReceiptLine::orderedAt);
    return WithBarcodes(db, lines);
}

std::vector<ReportData::Values> TemplateLines(Database &db, const Settlement &settlement, bool marks)
{
    Lines rows;
    for (const SettlementLine &line : settlement.Lines()) {
        // The mark is part of the name that RowFor compares, which keeps marked lines in rows of
        // their own.
        ReceiptLine &row = RowFor(rows, line, marks ? MarkOf(line.kind) + line.name : line.name);
        row.quantity += line.quantity;
        row.amount += line.Gross();
        row.discountedAmount += line.amount;
        // The saving is what the discount took off: a gross amount of 20.00 charged at 18.00 adds
        // 2.00.
        row.saving += line.Gross() - line.amount;
    }
    Names categories = NamesOf(db.Query("select cpdl_bh as code, cpdl_mc as name from c_cpdl"));
    for (ReceiptLine &row : rows) {
        // Names are cut only after all lines have found their rows. Cut earlier, two dishes that
        // differ only beyond this width could be merged.
        row.name = FitWidth(row.name, screenNameWidth).trimmed();
        row.bigCategory = categories[row.bigCategoryCode];
    }
    return WithBarcodes(db, rows);
}

std::vector<ReportData::Values> SampleTemplateLines(Database &db)
{
    std::vector<ReportData::Values> rows;
    // The barcode is derived from the dish without asking the database: dish 101 gets 10101.
    for (const ReceiptLine &line : SampleReceiptLines(db)) rows.push_back(ValuesOf(line, "10" + line.dish));
    return rows;
}

std::vector<ReceiptLine> SampleReceiptLines(Database &db)
{
    Lines lines;
    // The query adds the two columns that c_xpsj is read with besides its own: a dish code made
    // from the id, so that id 1 becomes 101, and an empty bkkd_zctmc.
    for (const Row &row :
         db.Query("select *, '10' || id as bkkdmx_cpbh, '' as bkkd_zctmc from c_xpsj order by c_xpsj.id"))
        lines.push_back(ReceiptLine::Of(row, ""));
    return lines;
}
