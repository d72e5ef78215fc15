/*
 * Turns dishes into ReceiptLines and these into rows of text. The two Of functions make a line
 * from a stored dish or from a settlement in memory, and Reckon derives its amounts. DetailLines
 * then does the rest in a fixed order: AddUp joins equal lines, DropReturned removes what came
 * back, ByTable splits them if wanted, and Section sorts, prints and sums up by category. The
 * layout number in DetailSetting steers most of this through gatheredBy.
 */
#include "rules/receipts/detail_lines.h"

#include "core/gbk_text.h"
#include "core/station_settings.h"

#include <algorithm>

namespace {

// Goes through the printed text first, so what is shown is rounded as on the rest of the bill, and
// is then written as short as possible.
QString InCents(Money amount) { return Money(amount.Text()).Shortest(); }

using Text = QString ReceiptLine::*;

// For each printdetailtype, the category that lines are gathered by; null: they aren't.
constexpr Text bySmall = &ReceiptLine::smallCategory, byBig = &ReceiptLine::bigCategory;
// Indexed by the layout: 0 and 3 aren't gathered, 1, 4 and 6 go by small category, 2, 5 and 7 by
// big one. DetailLines refuses other numbers before they get here.
constexpr Text gatheredBy[] = {nullptr, bySmall, byBig, nullptr, bySmall, byBig, bySmall, byBig};

// Values come in the order of ReceiptStyle's items from Dish up to Signature; the style picks
// which of them are shown. Headings and dishes both pass through here, so their columns line up.
QStringList Cells(const ReceiptStyle &style,
                  const std::array<QString, ReceiptStyle::Signature - ReceiptStyle::Dish> &values)
{
    std::vector<TextCell> cells;
    int together = 0;
    for (const ReceiptStyle::Item column : style.Columns()) {
        cells.push_back({values[size_t(column - ReceiptStyle::Dish)].trimmed(), style.items[column].width,
                         column == ReceiptStyle::Dish});
        together += style.items[column].width;
    }
    // Columns may need more than the paper has: widths of 20, 8 and 8 make a row of 36 even where
    // the style says 32.
    return TextRow(cells, std::max(style.width, together));
}

// The order has to match the items of ReceiptStyle and the headings in ColumnHeadings; a swapped
// value would still compile and stand in the wrong column.
QStringList DishLine(const ReceiptLine &line, const ReceiptStyle &style)
{
    return Cells(style, {line.mark + line.name, InCents(line.price), InCents(line.discountedPrice),
                         line.rate.Shortest(), line.quantity.Shortest(), line.unit, InCents(line.amount),
                         InCents(line.discountedAmount), InCents(line.saving)});
}

// What was returned whole isn't listed, unless the setting wants it.
void DropReturned(std::vector<ReceiptLine> &lines, const DetailSetting &setting)
{
    // What is left of a dish is counted by name over all lines. Without returned ones, quantities
    // of 2 and -2 drop both lines, while 2 and -1 keep both. The sums must be complete before the
    // first line is erased.
    std::map<QString, Quantity> left;
    for (const ReceiptLine &line : lines) left[line.name] += line.quantity;
    std::erase_if(lines, [&](const ReceiptLine &line) {
        // A line of zero stays only if returned dishes are wanted and lines aren't added up.
        if (line.quantity == Quantity{}) return setting.AddsUp() || !setting.foodback;
        return !setting.foodback && left[line.name] == Quantity{};
    });
}

// Categories stand in the order in which the guests first ordered from them.
void Sort(std::vector<ReceiptLine> &lines, const DetailSetting &setting)
{
    // First by time, compared as text, with what the house added at the end. Lines of an open
    // settlement have no time and keep the order they came in, as the sort is stable.
    std::ranges::stable_sort(lines, {}, [](const ReceiptLine &line) {
        return std::pair(line.isAdded, line.isAdded ? QString() : line.orderedAt);
    });
    // The categories are collected from the lines sorted by time, so the first sort has to come
    // before this.
    const auto category = gatheredBy[setting.layout];
    QStringList categories;
    for (const ReceiptLine &line : lines)
        if (category && !categories.contains(line.*category)) categories << line.*category;
    // Soup at 18:00, meat at 18:05 and soup at 18:10 become soup, soup, meat. This sort must be
    // stable as well, or lines of the same category would lose their order of time. Where lines
    // are added up, dishes go by name within the category instead.
    std::ranges::stable_sort(lines, {}, [&](const ReceiptLine &line) {
        const bool isByName = setting.AddsUp() && !line.isAdded;
        return std::tuple(line.isAdded, category ? categories.indexOf(line.*category) : 0,
                          isByName ? line.name : QString());
    });
}

std::vector<std::vector<ReceiptLine>> ByTable(const std::vector<ReceiptLine> &lines)
{
    std::vector<std::vector<ReceiptLine>> tables;
    for (const ReceiptLine &line : lines) {
        // Tables keep the order in which they first appear. A new group gets its line in the same
        // statement, so none is ever empty and table[0] can be read.
        const auto same = std::find_if(tables.begin(), tables.end(),
                                       [&](const auto &table) { return table[0].table == line.table; });
        (same == tables.end() ? tables.emplace_back() : *same).push_back(line);
    }
    return tables;
}

// Needs at least one line, since the table's name is taken from the first.
QString TableHeading(const std::vector<ReceiptLine> &lines)
{
    Quantity count;
    for (const ReceiptLine &line : lines) count += line.quantity;
    return "餐台:" + lines[0].table + " 消费项目总数:" + count.Shortest();
}

// Each category ends with its sum.
QStringList Section(std::vector<ReceiptLine> lines, const ReceiptStyle &style, const DetailSetting &setting)
{
    // Gathering must come first: the loop below finds the end of a category by looking at the next
    // line alone.
    Sort(lines, setting);
    const auto category = gatheredBy[setting.layout];
    QStringList printed;
    Money sum;
    for (size_t i = 0; i < lines.size(); ++i) {
        if (setting.ListsDishes()) printed << DishLine(lines[i], style);
        sum += lines[i].discountedAmount;
        // The sum is printed at the last line of a category, then starts again. Lines of 30 and 20
        // in one category and 15 in the next give subtotals of 50 and 15. Layouts that aren't
        // gathered get none, and those that don't list dishes print nothing but these.
        if (!category || (i + 1 < lines.size() && lines[i + 1].*category == lines[i].*category)) continue;
        const QString subtotal = lines[i].*category + "小计:" + InCents(sum);
        printed << (setting.sumsAtLeft ? FitWidth(subtotal, style.width) : PadLeft(subtotal, style.width));
        sum = {};
    }
    return printed;
}

} // namespace

#pragma GCC diagnostic push
#pragma GCC diagnostic error "-Wmissing-field-initializers" // a forgotten field doesn't compile

// The row needs the joined names of category and table besides the dish itself. The quantity is
// the one ordered; a caller who wants another sets it and calls Reckon again.
ReceiptLine ReceiptLine::Of(const Row &dish, const QString &mark)
{
    const auto text = [&](const char *column) { return dish.Trimmed(column); };
    ReceiptLine made{.dish = text("bkkdmx_cpbh"),
                     .mark = mark,
                     .name = text("bkkdmx_cpmc"),
                     .unit = text("bkkdmx_cpdw"),
                     .price = dish.Amount("bkkdmx_cpdj"),
                     .discountedPrice = dish.Amount("bkkdmx_cpdzdj"),
                     .rate = dish.Rate("bkkdmx_cpdzl"),
                     .quantity = dish.Quantity("bkkdmx_cpsl"),
                     .smallCategory = text("cpxl_mc"),
                     .bigCategory = text("cpdl_mc"),
                     .smallCategoryCode = text("bkkdmx_cpxlbh"),
                     .bigCategoryCode = text("bkkdmx_cpdlbh"),
                     .table = text("bkkd_zctmc"),
                     .orderedAt = text("bkkdmx_kssj"),
                     .isAdded = false};
    made.Reckon();
    return made;
}

// The quantity comes from the caller, not from the line. Whoever gathers by big category has to
// fill in its name afterwards.
ReceiptLine ReceiptLine::Of(const SettlementLine &line, const QString &mark, Quantity quantity)
{
    ReceiptLine made{.dish = line.dish,
                     .mark = mark,
                     .name = line.name,
                     .unit = line.unit,
                     .price = line.price,
                     .discountedPrice = line.FinalPrice(),
                     .rate = line.rate,
                     .quantity = quantity,
                     .smallCategory = line.categoryName,
                     .bigCategory = {}, // the settlement knows only its code
                     .smallCategoryCode = line.category,
                     .bigCategoryCode = line.bigCategory,
                     .table = line.tableName,
                     .orderedAt = {}, // the settlement's lines stand in their order
                     .isAdded = line.origin != SettlementLine::Ordered};
    made.Reckon();
    return made;
}

#pragma GCC diagnostic pop

// Has to run again whenever a price or the quantity changes, as the amounts are stored. 2 at
// 30.00, discounted to 24.00, make 60.00, 48.00 and a saving of 12.00.
void ReceiptLine::Reckon()
{
    amount = price.Times(quantity);
    discountedAmount = discountedPrice.Times(quantity);
    saving = (price - discountedPrice).Times(quantity);
}

QString MarkOf(LineKind kind)
{
    switch (kind) {
    case LineKind::Return: return "[退]";
    case LineKind::Gift: return "[赠]";
    case LineKind::Normal: break;
    }
    return {};
}

DetailSetting DetailSetting::Read(const Settings &printer)
{
    return {PrinterIni::detailKind.In(printer), PrinterIni::listsReturns.In(printer),
            PrinterIni::listsByTable.In(printer)};
}

QString DetailSetting::MarkOf(LineKind kind) const
{
    // Where returned dishes aren't wanted, their lines lose the mark. The leading :: is needed:
    // without it the function would call itself.
    return kind == LineKind::Return && !foodback ? QString() : ::MarkOf(kind);
}

std::vector<ReceiptLine> AddUp(const std::vector<ReceiptLine> &lines, const DetailSetting &setting)
{
    if (!setting.AddsUp()) return lines;
    // Lines are joined only if everything the guest can tell apart is equal, so a gift never
    // merges with a paid dish, nor two prices of the same dish. The table counts only if the bill
    // is split by table.
    const auto key = [&](const ReceiptLine &line) {
        return std::tuple(line.mark, line.name, line.unit, line.price, line.discountedPrice, line.rate,
                          line.smallCategory, line.bigCategory, setting.byTable ? line.table : QString());
    };
    std::vector<ReceiptLine> sums;
    for (const ReceiptLine &line : lines) {
        const auto same = std::find_if(sums.begin(), sums.end(),
                                       [&](const ReceiptLine &sum) { return key(sum) == key(line); });
        if (same == sums.end()) {
            sums.push_back(line);
            continue;
        }
        // The joined line keeps the time and codes of the first one. Amounts are added, not
        // reckoned anew, so the sum stays that of the single lines: 2 and 1 at 12.00 give 3 and
        // 36.00.
        same->quantity += line.quantity;
        same->amount += line.amount;
        same->discountedAmount += line.discountedAmount;
        same->saving += line.saving;
    }
    return sums;
}

QString ColumnHeadings(const ReceiptStyle &style, const DetailSetting &setting)
{
    // The same order as in DishLine. Layouts that print only sums have no columns to name.
    if (!setting.ListsDishes()) return {};
    return Cells(style, {"项目", "单价", "折后价", "折扣", "数量", "单位", "合计", "惠后", "优惠"}).join("");
}

QStringList DetailLines(const std::vector<ReceiptLine> &bill, const ReceiptStyle &style, const DetailSetting &setting)
{
    // The layout comes from the settings and is used as an index later on, so a number outside 0
    // to 7 ends here, with no lines at all.
    if (setting.layout < 0 || setting.layout >= std::ssize(gatheredBy)) return {};
    // Added up before dropping, so equal lines that cancel out are one line of zero by then and
    // are removed as such.
    std::vector<ReceiptLine> lines = AddUp(bill, setting);
    DropReturned(lines, setting);
    if (!setting.byTable) return Section(std::move(lines), style, setting);

    QStringList printed;
    // Each table is sorted and summed on its own, so a category ordered at two tables gets two
    // subtotals. The heading with the table's name appears only where dishes are listed.
    for (const std::vector<ReceiptLine> &table : ByTable(lines)) {
        if (setting.ListsDishes()) printed << FitWidth(TableHeading(table), style.width);
        printed << Section(table, style, setting);
    }
    return printed;
}
