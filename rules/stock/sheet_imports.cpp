/*
 * Turns worksheet rows into document lines or new partners, with a report entry for each row
 * tried. Both imports first collect the row numbers that hold data, then handle them one by one,
 * catching errors inside the loop so that the rest goes on. Document lines are just returned to
 * the caller, while partners are saved as they are read.
 */
#include "rules/stock/sheet_imports.h"

#include "core/quantities.h"
#include "rules/stock/stock_log.h"

namespace {

constexpr int mostRows = 65535;

// Returns row numbers of the sheet, starting at 1 below the headings. With keys in rows 1 and 2,
// nothing in row 3 and a key in row 4, the result is 1 and 2.
std::vector<int> DataRows(const SheetReader &sheet, int keyColumn)
{
    std::vector<int> rows;
    const int end = std::min(mostRows, sheet.RowCount()); // the sums of a list aren't data
    for (int row = 1; row < end && !sheet.Text(row, keyColumn).isEmpty(); ++row) rows.push_back(row);
    return rows;
}

// An empty cell counts as zero; other text goes to the constructor, inside the caller's try.
template <class Kind> Kind NumberOf(const QString &cell) { return cell.isEmpty() ? Kind{} : Kind(cell); }

// By what the sheet calls them. A code goes before a barcode.
std::map<QString, Row, CodeOrder> GoodsNamed(Sql &sql, const QStringList &codes)
{
    // All goods are fetched with one query instead of one for each row. The order matters below,
    // where the first of several goods with the same barcode is kept.
    const Rows found = sql.Query(
        "select * from s_spxx where spxx_bh = any($1::citext[]) or spxx_txm = any($1::citext[]) order by spxx_bh",
        codes);
    std::map<QString, Row, CodeOrder> goods;
    // The codes are entered first, and try_emplace never replaces an entry. If goods 205 has the
    // barcode 100 and there are goods with the code 100, then "100" means the latter.
    for (const char *key : {"spxx_bh", "spxx_txm"})
        for (const Row &item : found) goods.try_emplace(item.Text(key), item);
    return goods;
}

QString Outcome(size_t succeeded, size_t all)
{
    return QString("导入成功%1个，导入失败%2个").arg(succeeded).arg(all - succeeded);
}

} // namespace

ImportedLines ImportLines(Sql &sql, const SheetReader &sheet, const LineSheetColumns &columns)
{
    const auto rows = DataRows(sheet, columns.code);
    QStringList codes;
    for (const int row : rows) codes << sheet.Text(row, columns.code);
    const auto goods = GoodsNamed(sql, codes);
    ImportedLines imported;
    for (const int row : rows) {
        const QString code = sheet.Text(row, columns.code), subject = "导入商品：" + code;
        const auto item = goods.find(code);
        if (item == goods.end()) {
            imported.report << subject + "失败，商品不存在！";
            continue;
        }
        try {
            const auto price = NumberOf<Money>(sheet.Text(row, columns.price));
            const auto quantity = NumberOf<Quantity>(sheet.Text(row, columns.quantity));
            // The success is reported after the line is added, so a price or quantity that is
            // refused leaves neither.
            imported.lines.push_back(DocumentLine::OfGoods(item->second).Entered(price, {.base = quantity}, {}));
            imported.report << subject + "成功";
        } catch (const Error &error) {
            imported.report << subject + "失败，失败原因：" + error.Text();
        }
    }
    imported.report << "导入商品完成；" + Outcome(imported.lines.size(), rows.size()) + "。";
    return imported;
}

QStringList ImportPartners(Partners &partners, const SheetReader &sheet, const PartnerSheetColumns &columns,
                           Partner::Kind kind)
{
    const auto rows = DataRows(sheet, columns.name);
    QStringList report{"开始导入数据"};
    size_t succeeded = 0;
    for (const int row : rows) {
        // Without a row the partner is new, so a name that already exists is added again. A debt
        // that can't be read as an amount becomes zero and doesn't fail the row.
        const Partner partner{
            .kind = kind,
            .name = sheet.Text(row, columns.name),
            .contactPerson = sheet.Text(row, columns.person),
            .phone = sheet.Text(row, columns.phone),
            .address = sheet.Text(row, columns.address),
            .openingDebt = Money::Parse(sheet.Text(row, columns.debt)).value_or(Money{}),
            .remark = sheet.Text(row, columns.remark),
        };
        const QString subject = "导入往来单位：" + partner.name;
        try {
            // Each partner has its own transaction, so those already saved remain when a later one
            // fails. No changes are passed, which leaves the logging to the single entry below.
            partners.Save(partner);
            report << subject + "成功";
            ++succeeded;
        } catch (const Error &error) {
            report << subject + "失败，失败原因：" + error.Text();
            const auto *refusal = dynamic_cast<const DatabaseError *>(&error);
            if (refusal && refusal->IsConnectionLost()) break; // each further row would ask to reconnect
        }
    }
    // Rows that weren't reached after a lost connection count as failed, since failures are all
    // rows less the successes.
    const QString outcome = "导入往来单位完成；" + Outcome(succeeded, rows.size());
    if (succeeded > 0) WriteSystemLog("导入往来单位", outcome, stockModule);
    return report << outcome;
}
