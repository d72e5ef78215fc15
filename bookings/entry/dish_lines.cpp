/*
 * Keeps a booking's dishes as rows of a grid and turns them back into dishes on request. RowOf()
 * and DishOf() are the two directions, and every change goes through them, so the total always
 * follows price and quantity. Lines are known by a running number, not by the dish.
 */
#include "bookings/entry/dish_lines.h"

#include "bookings/entry/tf_xgcp.h"
#include "core/made_row.h"
#include "rules/stock/checked_product.h"

namespace bookings {

namespace {

// A field added here must be read in DishOf() too, or it is lost at the first edit. The total
// alone isn't read back, as it is worked out anew.
Row RowOf(const BookedDish &dish, int line)
{
    return MakeRow({{"line", line},
                    {"id", dish.dish.id},
                    {"bh", dish.dish.code},
                    {"mc", dish.name},
                    {"dw", dish.unit},
                    {"dj", dish.price},
                    {"sl", dish.quantity},
                    {"zje", CheckedProduct(dish.price, dish.quantity)},
                    {"bz", dish.note},
                    {"sfxy", dish.priceWasAgreed}});
}

BookedDish DishOf(const Row &row)
{
    return {SeenRow::From(row, "bh"), row.Quantity("sl"), row.Amount("dj"), row.Text("bz"),
            row.Text("mc"),           row.Text("dw"),     row.Flag("sfxy")};
}

} // namespace

DishLines::DishLines()
    : Grid({{"菜品编码", "bh", PlainText{}, Footer::Count},
            {"菜品名称", "mc"},
            {"单位", "dw"},
            {"单价", "dj", Amount{}},
            {"数量", "sl", Decimals{3}, Footer::Sum},
            {"总额", "zje", Amount{}, Footer::Sum},
            {"备注", "bz"}},
           "line")
{
    setObjectName("dishes");
    SetEmptyText("还没有选择菜品。订了几个餐台，每个餐台都上这些菜。");
    SetRows({});
    OnDoubleClick([this] { EditCurrent(); });
}

std::vector<BookedDish> DishLines::Value() const
{
    std::vector<BookedDish> dishes;
    for (const Row &row : GetRows()) dishes.push_back(DishOf(row));
    return dishes;
}

void DishLines::Append(const BookedDish &dish) { Add(RowOf(dish, ++lastLine_)); }

void DishLines::AppendOrCountUp(const BookedDish &dish)
{
    const auto found = std::ranges::find(GetRows(), dish.dish.id, [](const Row &row) { return row.Id(); });
    if (found == GetRows().end()) return Append(dish);
    BookedDish more = DishOf(*found);
    // One more of the first line with this dish, at that line's price and with its note.
    more.quantity += Quantity::Whole(1);
    // Taken before Replace(), which changes the rows that found points into.
    const int line = found->Int("line");
    Replace(RowOf(more, line));
    GoTo(QString::number(line));
}

void DishLines::EditCurrent()
{
    const auto row = Current();
    if (!row) return;
    TF_xgcp editor(DishOf(*row));
    if (!editor.Run()) return;
    ReplaceCurrent(RowOf(editor.Dish(), row->Int("line")));
    if (!editor.IsNoteForAll()) return;
    // The edited line is already replaced, so this copy contains its new price and quantity, and
    // only the notes are changed.
    Rows rows = GetRows();
    for (Row &each : rows) each = ChangedRow(each, {{"bz", editor.Dish().note}});
    SetRows(std::move(rows));
}

} // namespace bookings
