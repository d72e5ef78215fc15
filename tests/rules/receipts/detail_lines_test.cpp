/*
 * Checks how the lines of a bill become the rows of a narrow receipt under the various detail
 * settings. The helpers build undiscounted lines and a style of fixed column widths, and Listed
 * joins the rows into one text. The expected texts therefore depend on the widths in Narrow as
 * much as on the grouping, the subtotals and the treatment of returns.
 */
#include "rules/receipts/detail_lines.h"

#include <gtest/gtest.h>

namespace {

// The last number of an item is its place in the row, counted upwards. Chinese characters take two
// columns, so 啤酒 is followed by 8 blanks to fill its 12.
ReceiptStyle Narrow() // 24 wide: dish 12, quantity 5, amount 7
{
    ReceiptStyle style{.width = 24};
    style.items[ReceiptStyle::Dish] = {true, 12, 0, 1};
    style.items[ReceiptStyle::Quantity] = {true, 5, 0, 2};
    style.items[ReceiptStyle::DiscountedAmount] = {true, 7, 0, 3};
    return style;
}

ReceiptLine Dish(const char *name, const char *price, const char *quantity, const char *category,
                 const char *table = "A1", const char *orderedAt = "")
{
    const Money each(price);
    const Quantity count(quantity);
    // There is no discount, so both prices and both amounts agree. Designated initializers must
    // keep the order in which ReceiptLine declares its members.
    return {.name = name,
            .price = each,
            .discountedPrice = each,
            .quantity = count,
            .amount = each.Times(count),
            .discountedAmount = each.Times(count),
            .smallCategory = category,
            .bigCategory = QString(category) == "酒水" ? "酒水" : "菜品",
            .table = table,
            .orderedAt = orderedAt};
}

ReceiptLine Fee(const char *price)
{
    ReceiptLine fee = Dish("服务费用", price, "1", "其它");
    fee.bigCategory = "其它";
    fee.isAdded = true;
    return fee;
}

// Blanks at the end of the lines don't matter here.
QString Listed(const std::vector<ReceiptLine> &lines, const DetailSetting &setting)
{
    QStringList listed;
    for (QString line : DetailLines(lines, Narrow(), setting)) {
        while (line.endsWith(' ')) line.chop(1);
        listed << line;
    }
    return listed.join('\n');
}

} // namespace

TEST(DetailLines, EveryLayout)
{
    // The lines are out of order on purpose: dishes are listed by their time, and the fee goes
    // last although it stands first here. The fish ordered at 12:03 and returned at 12:40 cancels
    // out and appears in no layout.
    const std::vector<ReceiptLine> bill = {
        Fee("10"),
        Dish("红烧肉", "58", "1", "热菜", "A1", "12:02"),
        Dish("啤酒", "8", "2", "酒水", "A1", "12:01"),
        Dish("水煮鱼", "78", "1", "热菜", "A1", "12:03"),
        Dish("啤酒", "8", "1", "酒水", "A1", "12:30"),
        Dish("啤酒", "6", "1", "酒水", "A1", "14:00"), // it has become cheaper
        Dish("水煮鱼", "78", "-1", "热菜", "A1", "12:40"),
    };
    // The index is the layout's type. Types 0 to 2 list each order, 3 to 5 merge those of equal
    // dish and price, and 6 and 7 give subtotals alone. Within these groups the subtotals go by
    // small or big category. Beer merges to 3 for 24, while the one at 6 keeps its own row; the
    // subtotal is 24 + 6 = 30. Type 8 prints nothing.
    const char *const layouts[] = {
        "啤酒        2    16\n红烧肉      1    58\n啤酒        1    8\n啤酒        1    6\n服务费用    1    10",
        "啤酒        2    16\n啤酒        1    8\n啤酒        1    6\n             酒水小计:30\n红烧肉      1    58\n             "
        "热菜小计:58\n"
        "服务费用    1    10\n             其它小计:10",
        "啤酒        2    16\n啤酒        1    8\n啤酒        1    6\n             酒水小计:30\n红烧肉      1    58\n             "
        "菜品小计:58\n"
        "服务费用    1    10\n             其它小计:10",
        "啤酒        3    24\n啤酒        1    6\n红烧肉      1    58\n服务费用    1    10",
        "啤酒        3    24\n啤酒        1    6\n             酒水小计:30\n红烧肉      1    58\n             热菜小计:58\n"
        "服务费用    1    10\n             其它小计:10",
        "啤酒        3    24\n啤酒        1    6\n             酒水小计:30\n红烧肉      1    58\n             菜品小计:58\n"
        "服务费用    1    10\n             其它小计:10",
        "             酒水小计:30\n             热菜小计:58\n             其它小计:10",
        "             酒水小计:30\n             菜品小计:58\n             其它小计:10",
        "",
    };
    for (int type = 0; type < int(std::size(layouts)); ++type) EXPECT_EQ(Listed(bill, {type}), layouts[type]) << type;
}

TEST(DetailLines, ReturnedDishes)
{
    const std::vector<ReceiptLine> bill = {Dish("啤酒", "8", "2", "酒水"), Dish("米饭", "2", "1", "主食"),
                                           Dish("啤酒", "8", "-1", "酒水"), Dish("米饭", "2", "-1", "主食")};
    // Beer was returned in part, so its order and its return both stay.
    EXPECT_EQ(Listed(bill, {0}), "啤酒        2    16\n啤酒        -1   -8")
        << "a dish that is gone altogether isn't listed";
    EXPECT_EQ(Listed(bill, {.foodback = true}),
              "啤酒        2    16\n米饭        1    2\n啤酒        -1   -8\n米饭        -1   -2");
    // Merging wins over foodback: beer nets to 2 - 1 = 1, and rice nets to nothing and is dropped.
    EXPECT_EQ(Listed(bill, {3, true}), "啤酒        1    8");
}

TEST(DetailLines, TableByTable)
{
    const std::vector<ReceiptLine> bill = {Dish("啤酒", "8", "2", "酒水", "11"), Dish("红烧肉", "58", "1", "热菜", "1"),
                                           Dish("啤酒", "8", "1", "酒水", "1"), Dish("米饭", "2", "1", "", "11")};
    // Tables come in the order of their first line, so 11 precedes 1. The heading adds up
    // quantities, not rows: 2 beers and 1 rice make 3.
    EXPECT_EQ(Listed(bill, {.byTable = true}), "餐台:11 消费项目总数:3\n啤酒        2    16\n米饭        1    2\n"
                                               "餐台:1 消费项目总数:2\n红烧肉      1    58\n啤酒        1    8");
    // Rice has no small category, so its subtotal has no name in front. Subtotals are flush right
    // on 24 columns.
    EXPECT_EQ(
        Listed(bill, {4, false, true}),
        "餐台:11 消费项目总数:3\n啤酒        2    16\n             酒水小计:16\n米饭        1    2\n                  小计:2\n"
        "餐台:1 消费项目总数:2\n红烧肉      1    58\n             热菜小计:58\n啤酒        1    8\n              酒水小计:8");
    // With subtotals alone the tables lose their headings but aren't added together: drinks stay
    // 16 and 8.
    EXPECT_EQ(Listed(bill, {7, false, true}),
              "             酒水小计:16\n              菜品小计:2\n             菜品小计:58\n              酒水小计:8");
}

TEST(DetailLines, CellsShowCentsAndKeepTheirWidth)
{
    ReceiptStyle style{.width = 48};
    for (int column = ReceiptStyle::Dish; column <= ReceiptStyle::Saving; ++column)
        style.items[size_t(column)] = {true, 7, 0, -column};
    const ReceiptLine fish{.name = "清蒸鲈鱼",
                           .unit = "斤",
                           .price = Money("68.5"),
                           .discountedPrice = Money("60.2837"),
                           .rate = Rate("0.88"),
                           .quantity = Quantity("0.755"),
                           .amount = Money("51.7175"),
                           .discountedAmount = Money("45.5114"),
                           .saving = Money("6.2061")};
    EXPECT_EQ(ColumnHeadings(style, {}), "优惠   惠后   合计   单位   数量   折扣   折后价 单价   项目   ");
    // Amounts are rounded to cents (51.7175 to 51.72), but the quantity keeps its third decimal.
    // Three characters fill 6 of the 7 columns and the fourth can't be split, so it goes below,
    // behind 8 × 7 = 56 blanks.
    EXPECT_EQ(
        DetailLines({fish}, style, {}),
        QStringList({"6.21   45.51  51.72  斤     0.755  0.88   60.28  68.5   清蒸鲈 ", QString(56, ' ') + "鱼"}));
    EXPECT_EQ(ColumnHeadings(style, {6}), "");
    // The list holds one empty row; it isn't an empty list.
    EXPECT_EQ(DetailLines({fish}, {}, {}), QStringList("")) << "a style without columns";
}
