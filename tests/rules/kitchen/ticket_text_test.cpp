/*
 * Compares the text of whole and single tickets with lines put together by hand. WholeTickets puts
 * all dishes on one ticket and SingleTickets makes one for each dish; both take a head, a style, a
 * route and the dishes. Widths count a Chinese character as 2 and an ASCII one as 1, which is
 * where the numbers of blanks come from. An @ encloses large text, and every line ends in \r\n.
 */
#include "rules/kitchen/ticket_text.h"

#include "devices/printing/escpos.h"

#include <gtest/gtest.h>

namespace {

QString Blanks(int count) { return QString(count, ' '); }
QString Dashes(int count) { return QString(count, '-'); }

// Every line ended, as the print job holds it.
QString Job(const QStringList &lines) { return lines.join("\r\n") + "\r\n"; }

TicketStyle Narrow() // 32 wide: name, quantity and unit
{
    TicketStyle style{.width = 32,
                      .showsKind = true,
                      .showsNumber = true,
                      .showsTable = true,
                      .showsGuests = true,
                      .showsRequests = true,
                      .showsHeadings = true};
    // The three cells take 16 + 6 + 6 = 28 of the 32 places.
    style.columns[TicketStyle::Name] = {true, 16};
    style.columns[TicketStyle::Quantity] = {true, 6};
    style.columns[TicketStyle::Unit] = {true, 6};
    return style;
}

const TicketHead added{.title = "增菜",
                       .number = 7,
                       .employee = "小张",
                       .table = "A1",
                       .guests = 4,
                       .time = QDateTime(QDate(2026, 12, 26), QTime(18, 5))};
const TicketLine chicken{.dish = "0301",
                         .name = "宫保鸡丁",
                         .unit = "份",
                         .quantity = Quantity("1"),
                         .price = Money("38"),
                         .discountedPrice = Money("30.4")};
const TicketLine fish{.dish = "0402",
                      .name = "水煮鱼",
                      .unit = "份",
                      .request = "少辣",
                      .quantity = Quantity("-2.5"),
                      .price = Money("78"),
                      .discountedPrice = Money("78")};

// The title is 12 wide and centred: 10 + 12 + 10 = 32.
const QStringList head = {Blanks(10) + "后厨单(总单)" + Blanks(10), "类型:@增菜@ ", "序号:7 ", "@餐台:A1 人数:4@ ",
                          Dashes(32)};
// A single ticket differs from a whole one in its title only; the rest of the head is shared.
const QStringList singleHead = QStringList(Blanks(10) + "后厨单(分单)" + Blanks(10)) + head.mid(1);
const QString headings = "项目名称" + Blanks(8) + "数量" + Blanks(2) + "单位" + Blanks(2);
// Each cell is filled up to its column: 8 + 8 for the name, 1 + 5 for the quantity, 2 + 4 for the
// unit.
const QString chickenLine = "@宫保鸡丁" + Blanks(8) + "1" + Blanks(5) + "份" + Blanks(4) + "@";
const QString fishLine = "@水煮鱼" + Blanks(10) + "-2.5  份" + Blanks(4) + "@";

} // namespace

TEST(TicketText, WholeTicket)
{
    // A whole ticket ends with one empty line more than the route asks for, here 3 + 1. The total
    // line is 14 wide and filled with 18 dashes to 32.
    EXPECT_EQ(WholeTickets(added, Narrow(), {.emptyLines = 3}, {chicken}, true),
              Job(head + QStringList{headings, chickenLine, "---------共1项" + Dashes(18), "", "", "", ""}));

    // Barcodes and cuts are lines of their own. A request stands below its dish: 3 wider than the ticket, large only
    // where one route serves all dishes.
    const TicketRoute cutting{.whole = {true, 2}, .emptyLines = 0, .barcode = true, .cut = true};
    // With no empty lines asked for, one still stands before the cut. Each of the two copies has
    // its own cut, so the expected text is simply repeated.
    const auto once = [&](const QString &request) {
        return Job(head + QStringList{headings, chickenLine, "打印条形码:0301", fishLine, request, "打印条形码:0402",
                                      "---------共2项" + Dashes(18), "", "自动切纸"});
    };
    EXPECT_EQ(WholeTickets(added, Narrow(), cutting, {chicken, fish}, true),
              once("@---少辣" + Blanks(28) + "@").repeated(2));
    EXPECT_EQ(WholeTickets(added, Narrow(), cutting, {chicken, fish}, false), once("---少辣" + Blanks(28)).repeated(2));

    // Here the request is directly followed by the total. Above, a barcode line comes between them
    // and the request keeps its blanks.
    EXPECT_TRUE(WholeTickets(added, Narrow(), {}, {fish}, false).contains("\r\n---少辣\r\n---------共"))
        << "the last line loses its blanks";
    // Zero copies give an empty text, not a ticket without dishes.
    EXPECT_EQ(WholeTickets(added, Narrow(), {.whole = {true, 0}}, {chicken}, true), "");
}

TEST(TicketText, TicketForEachDish)
{
    // Single tickets end with two empty lines more than the route asks for, here 3 + 2.
    const QStringList first = singleHead + QStringList{headings, chickenLine, "", "", "", "", ""};
    // The column headings stand on the tickets of the first dish only.
    const QStringList second = singleHead + QStringList{fishLine, "@---少辣" + Blanks(28) + "@", "", "", "", "", ""};
    // All copies of a dish come before the next dish, and one more empty line closes each dish's
    // group.
    EXPECT_EQ(SingleTickets(added, Narrow(), {.single = {true, 2}, .emptyLines = 3}, {chicken, fish}),
              Job(first + first + QStringList("") + second + second + QStringList("")));
    EXPECT_EQ(SingleTickets(added, Narrow(), {.single = {true, 1}, .emptyLines = 0, .cut = true}, {chicken}),
              Job(singleHead + QStringList{headings, chickenLine, "", "", "自动切纸", ""}));
    EXPECT_EQ(SingleTickets(added, Narrow(), {.single = {true, 0}}, {chicken}), "");
}

TEST(TicketText, NoWordOfARequestIsMissing)
{
    // The quoted part holds a comma of its own, so splitting the request at every comma would tear
    // it apart. The quotes themselves are not printed.
    TicketLine duck{.name = "北京烤鸭(半只切小块)",
                    .unit = "份",
                    .request = R"(少辣,不要香菜,"[去骨, 切小块]",[花生过敏])",
                    .quantity = Quantity("1")};
    const auto dishes = [&](int size) { // what stands between the head and the end, without blanks at the end of lines
        QStringList lines = WholeTickets({.title = "增菜"}, Narrow(), {.whole = {.size = size}}, {duck}, true)
                                .split("\r\n");
        for (QString &line : lines) line = WithoutEndBlanks(line.remove('@'));
        // Skips the dashes below the head and the headings after them.
        lines = lines.mid(lines.indexOf(Dashes(32)) + 2);
        return lines.mid(0, lines.indexOf("---------共1项" + Dashes(18))).join('\n').toStdString();
    };
    // 北京烤鸭(半只切 is 15 wide and the next character would make 17, so the name breaks there and the
    // 16-wide cell gets one blank. The first request line is exactly 32 wide; the rest moves to a
    // line indented by 3.
    EXPECT_EQ(dishes(EscPos::High), "北京烤鸭(半只切 1     份\n小块)\n---少辣,不要香菜,[去骨, 切小块],\n   [花生过敏]");
    // Wide type leaves 16 places. Quantity and unit move to the name's last line and end at its
    // right edge: 5 + 7 + 4 = 16. After "---少辣," (8) the next part needs 9 more, so it wraps.
    EXPECT_EQ(dishes(EscPos::HighAndWide),
              "北京烤鸭(半只切\n小块)       1 份\n---少辣,\n   不要香菜,\n   [去骨,\n   切小块],\n   [花生过敏]")
        << "a line has room for half as much";
}

TEST(TicketText, HeadFollowsTheStyle)
{
    struct Case {
        bool number, employee, table, guests, time;
        QStringList lines;
    };
    // Number and employee share one line, table and guests another, and a line with nothing to
    // show is left out. At width 60 the dashes are 52 long.
    for (const Case &c : {
             Case{true, true, true, false, false, {"序号:7   员工:小张 ", "@餐台:A1 @"}},
             Case{false, true, false, true, true, {"员工:小张 ", "@人数:4 @", "时间:2026-12-26 18:05"}},
             Case{false, false, false, false, false, {}},
         }) {
        const TicketStyle style{.width = 60,
                                .showsNumber = c.number,
                                .showsOperator = c.employee,
                                .showsTable = c.table,
                                .showsGuests = c.guests,
                                .showsTime = c.time};
        const QStringList lines = WholeTickets(added, style, {}, {chicken}, true).split("\r\n");
        EXPECT_EQ(lines.mid(1, c.lines.size() + 1), c.lines + QStringList(Dashes(52)));
    }
    // The dish line is kept even without columns and shrinks to its two @ marks.
    EXPECT_EQ(WholeTickets({.kind = TicketKind::DishCheck}, {}, {}, {chicken}, true),
              Job({"划菜单(总单)", "", "@@", "", ""}))
        << "nothing is switched on";
}

TEST(TicketText, CellsKeepTheirWidth)
{
    TicketStyle style{.width = 20};
    // The seven cells take 49 places, far beyond the width of 20, yet none of them is shortened
    // for that.
    for (int column = 0; column < TicketStyle::ColumnCount; ++column) style.columns[size_t(column)] = {true, 7};
    TicketLine line = fish;
    line.name = "水煮\n鱼片"; // a pasted line break; 9 bytes
    line.hurries = 2;
    const auto cells = [&](const TicketHead &head) {
        // Index 2 is the dish, after the title and the dashes.
        return WholeTickets(head, style, {}, {line}, true).split("\r\n")[2];
    };
    // Both amounts are -2.5 × 78 = -195, since the price and the discounted price are the same.
    // The hurry count stays off a ticket that is no hurry.
    EXPECT_EQ(cells(added), "@水煮   78     78     -2.5   -195   -195   份     @");
    // "(2)水煮" fills all 7 places. The blank that sets it off is taken from the next cell, " 78
    // ", which still ends at 14, so the later columns stay in line.
    EXPECT_EQ(cells({.title = "催菜", .isHurry = true}), "@(2)水煮 78    78     -2.5   -195   -195   份     @");
}
