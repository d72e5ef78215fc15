/*
 * Turns the rows of c_xpys2 into a ReceiptStyle and answers how its head and its columns are laid
 * out. Find and From fill the array of cells, whose index is the Item. Head and Columns both read
 * it through On, which picks the shown cells of one line and sorts them.
 */
#include "rules/receipts/receipt_style.h"

#include "core/gbk_text.h"

#include <algorithm>
#include <set>

const QStringList &ReceiptStyle::Keys()
{
    // The order is that of Item, since the position of a key is the index of its cell. A key moved
    // here without its enumerator would give a cell the settings of another.
    static const QStringList keys = {"账单标识", "结账单号", "餐台名称", "服务生",   "宾客人数", "进店时间", "离店时间",
                                     "打印时间", "收银员",   "项目名称", "项目单价", "折后单价", "折扣",     "项目数量",
                                     "项目单位", "合计金额", "惠后金额", "优惠金额", "签字区域"};
    return keys;
}

const QString ReceiptStyle::question = "select * from c_xpys2 where xpys2_mc = $1 order by id";

std::optional<ReceiptStyle> ReceiptStyle::Find(Sql &sql, const QString &name)
{
    return From(sql.Query(question, name));
}

std::optional<ReceiptStyle> ReceiptStyle::From(const Rows &rows)
{
    // No rows means that there is no such style. The width is taken from the first row, a row with
    // an unknown key is skipped, and an item without a row stays hidden.
    if (rows.empty()) return {};
    ReceiptStyle style{.width = rows.front().Int("xpys2_kd")};
    for (const Row &row : rows)
        if (const auto item = Keys().indexOf(row.Text("xpys2_nr")); item >= 0)
            style.items[size_t(item)] = {row.Flag("xpys2_nrsfxs"), row.Int("xpys2_nrcd"), row.Int("xpys2_nrszh"),
                                         row.Int("xpys2_nrsx")};
    return style;
}

QStringList ReceiptStyle::Names(Sql &sql)
{
    return TextsOf(sql.Query("select distinct xpys2_mc from c_xpys2 order by xpys2_mc"), "xpys2_mc");
}

std::vector<ReceiptStyle::Item> ReceiptStyle::On(int line) const
{
    std::vector<Item> found;
    for (size_t item = 0; item < items.size(); ++item)
        if (items[item].shown && items[item].line == line) found.push_back(Item(item));
    // Cells with the same place keep the order of Item, because the sort is stable.
    std::stable_sort(found.begin(), found.end(), [&](Item a, Item b) { return items[a].place < items[b].place; });
    return found;
}

QStringList ReceiptStyle::Head(const std::array<QString, Dish> &cells) const
{
    std::set<int> numbers;
    for (const Cell &cell : items)
        if (cell.shown && cell.line > 0) numbers.insert(cell.line);
    QStringList lines;
    for (const int number : numbers) {
        QString line;
        QStringList longCells; // stand below, whole
        for (const Item item : On(number)) {
            // An item from Dish onwards has no text in `cells`, even if its stored line is above
            // 0.
            if (item >= cells.size()) continue;
            const bool fits = GbkBytes(cells[item]).size() <= items[item].width;
            // A text that is too long leaves its cell blank, so that the cells after it keep their
            // position. "单号:JZ13042500010001" takes 21 bytes, so in a cell of 20 it moves below
            // the line.
            line += FitWidth(fits ? cells[item] : QString(), items[item].width);
            if (!fits) longCells << FilledLines(cells[item], width);
        }
        // A line left with nothing but blanks is dropped when its long texts follow.
        if (longCells.isEmpty() || !line.trimmed().isEmpty()) lines << line;
        lines << longCells;
    }
    return lines;
}

std::vector<ReceiptStyle::Item> ReceiptStyle::Columns() const
{
    std::vector<Item> columns = On(0);
    std::erase_if(columns, [](Item item) { return item < Dish || item > Saving; });
    return columns;
}
