/*
 * Paints a table or a bill as a tile: a number line, the name or seats, and a last line, with
 * signs for state and group at the upper right. PaintTableTile chooses the colours and places the
 * lines; the helpers make the texts and drop the less important part where width is short.
 * FirstOfEachGroup and PaintGroupBand serve lists that are grouped by masterBill. Pen, brush and
 * font are left changed, so a caller who needs the old ones must save the painter.
 */
#include "screens/table_service/table_tile.h"

#include "core/station_settings.h"
#include "ui/theme/in_lines.h"
#include "ui/theme/palette.h"

#include <QPainter>
#include <QPainterPath>

namespace {

constexpr qreal smallText = 10;                  // points
constexpr int leastNumber = 14, leastAmount = 9; // pixels

// The guests go first when the room is short: an amount without its last digits is another amount.
QString Guests(const TTableInfo &table, const TileTexts &texts, const QFontMetrics &metrics, int width)
{
    // Without guests an amount isn't shown either.
    if (table.guests == 0) return {};
    const QString guests = texts.guests ? QString("%1位").arg(table.guests) : QString();
    if (!texts.amount || table.amount == Money{}) return guests;
    const QString amount = "￥" + table.amount.InFen().Shortest(),
                  both = guests.isEmpty() ? amount : guests + ' ' + amount;
    // Four guests and an amount of 88 give "4位 ￥88", or just "￥88" when that is too wide. The
    // amount may then still be shrunk by SetFittingFont.
    return metrics.horizontalAdvance(both) <= width ? both : amount;
}

// A shared table carries several bills; some may belong to a group.
QString Bills(const TTableInfo &table)
{
    if (table.openBills == 0) return "拼台";
    // Three open bills, two of them linked, read "3单 联2".
    const QString bills = QString("%1单").arg(table.openBills);
    return table.linkedBills == 0 ? bills : bills + QString(" 联%1").arg(table.linkedBills);
}

QString Seats(const TTableInfo &table, const TileTexts &texts)
{
    return texts.seats && table.seats > 0 ? QString("%1座").arg(table.seats) : QString();
}

// The seats go first when the room is short, then the end of the name.
QStringList Name(const TTableInfo &table, const TileTexts &texts, const QFontMetrics &metrics, int width, int mostLines)
{
    const QString seats = Seats(table, texts);
    // One entry is returned even if seats is empty: PaintTableTile moves down a line for each
    // entry, so the last line keeps its place.
    if (!texts.name) return {seats};
    if (texts.code && table.name == table.code) return {seats}; // it stands above already
    const QString both = seats.isEmpty() ? table.name : table.name + '(' + seats + ')';
    const QStringList lines = InLines(both, metrics, width, mostLines);
    // If the lines joined together differ from the text, something was cut, and the name is laid
    // out again without the seats.
    return lines.join("") == both ? lines : InLines(table.name, metrics, width, mostLines);
}

// Smaller where it is too wide.
void SetFittingFont(QPainter &painter, const QString &text, int width, int pixels, int least)
{
    QFont font = painter.font();
    font.setPixelSize(pixels);
    const int wanted = QFontMetrics(font).horizontalAdvance(text);
    // Width grows about in step with the font size: at 20 pixels, a text 100 wide in a room of 80
    // gets 16. The least size wins, so the text may still be too wide.
    if (wanted > width) font.setPixelSize(std::max(least, pixels * width / wanted));
    painter.setFont(font);
}

// What everybody looks for: as large as its line.
void PaintNumber(QPainter &painter, const QRect &line, const QString &number)
{
    QFont bold = painter.font();
    bold.setBold(true);
    painter.setFont(bold);
    SetFittingFont(painter, number, line.width(), line.height() * 3 / 4, leastNumber);
    // Numbers differ at their end.
    const QString shown = painter.fontMetrics().elidedText(number, Qt::ElideLeft, line.width());
    painter.drawText(line, Qt::AlignVCenter | Qt::TextDontClip, shown);
}

// Two links of a chain: the table is part of a group.
void PaintLink(QPainter &painter, const QPointF &middle, const QColor &colour)
{
    painter.save();
    painter.setPen(QPen(colour, 1.4));
    painter.setBrush(Qt::NoBrush);
    // Moved before it is turned, so that the chain turns about its middle.
    painter.translate(middle);
    painter.rotate(-45);
    // The links reach from -8 to 1.5 and from -1.5 to 8, so they overlap by 3 around the middle.
    for (const qreal left : {-8.0, -1.5}) painter.drawRoundedRect(QRectF(left, -2.5, 9.5, 5), 2.5, 2.5);
    painter.restore();
}

} // namespace

TileTexts TileTexts::Read(const Settings &printer)
{
    // The settings say what is hidden and the members what is shown, hence the negations. Values
    // are assigned by position and must keep the order of the members.
    return {!PrinterIni::hidesTableCode.In(printer), !PrinterIni::hidesTableName.In(printer),
            !PrinterIni::hidesSeats.In(printer), !PrinterIni::hidesGuests.In(printer),
            !PrinterIni::hidesAmount.In(printer)};
}

void PaintStateSign(QPainter &painter, const QRectF &box, TableState state, const QColor &colour)
{
    painter.setPen(QPen(colour, 1.6));
    painter.setBrush(Qt::NoBrush);
    const QPointF middle = box.center();
    // A state without a case, such as Free, gets no sign.
    switch (state) {
    case TableState::Occupied: // a plate between fork and knife
        painter.drawEllipse(middle, 3.4, 3.4);
        for (const qreal x : {box.left() - 0.5, box.right() + 0.5})
            painter.drawLine(QPointF(x, box.top() + 1), QPointF(x, box.bottom() - 1));
        break;
    case TableState::Reserved: // a clock
        painter.drawEllipse(box);
        painter.drawPolyline(QPolygonF{{middle.x(), box.top() + 3}, middle, {middle.x() + 3, middle.y() + 1.5}});
        break;
    // The braces are needed: without them the later labels would jump past the initialisation of
    // drop, which C++ forbids.
    case TableState::Dirty: { // a drop
        QPainterPath drop({middle.x(), box.top()});
        drop.cubicTo(box.right() + 1, middle.y() + 1, box.right() - 1, box.bottom(), middle.x(), box.bottom());
        drop.cubicTo(box.left() + 1, box.bottom(), box.left() - 1, middle.y() + 1, middle.x(), box.top());
        painter.drawPath(drop);
        break;
    }
    case TableState::Disabled: // a barred circle
        painter.drawEllipse(box);
        painter.drawLine(middle - QPointF(3.8, 3.8), middle + QPointF(3.8, 3.8));
        break;
    default: break;
    }
}

void PaintTableTile(QPainter &painter, const QRect &place, const TTableInfo &table, TileMark mark,
                    const TileTexts &texts)
{
    // Indexed by the number of the state, so the colours must stand in the order of TableState.
    const Colour::Tile &colours = Colour::Tiles[int(table.state)];
    const bool chosen = mark == TileMark::Chosen, mate = mark == TileMark::GroupMate;
    const qreal edge = mate ? 3 : 1;
    painter.setPen(QPen(chosen || mate ? colours.chosen : colours.edge, edge));
    painter.setBrush(chosen ? colours.chosen : colours.tint);
    // A pen draws half its width to either side of the path. Moving in by half, 1.5 for a pen of
    // 3, keeps the outline inside the tile.
    painter.drawRoundedRect(QRectF(place).adjusted(edge / 2, edge / 2, -edge / 2, -edge / 2), 6, 6);

    painter.setPen(chosen ? Colour::Surface : Colour::Text);
    const QRect inside = place.adjusted(6, 4, -4, -4);
    QRect line(inside.topLeft(), QSize(inside.width() - (table.linked ? 32 : 18), inside.height() * 2 / 5));
    const bool isNamed = !texts.code && texts.name; // the name stands in the number's place
    if (texts.code || isNamed) PaintNumber(painter, line, isNamed ? table.name : table.code);

    // PaintNumber leaves its large bold font on the painter, so size and weight are both set anew.
    QFont font = painter.font();
    font.setPointSizeF(smallText);
    font.setBold(chosen || mate);
    painter.setFont(font);
    const QFontMetrics metrics = painter.fontMetrics();
    line = {line.bottomLeft(), QSize(inside.width(), inside.height() * 3 / 10)};
    // A shared table without a bill of its own sums up its bills; the tile of a single bill shows
    // guests and amount.
    const QString last = table.shared && table.bill.isEmpty() ? Bills(table)
                                                              : Guests(table, texts, metrics, line.width());
    // With nothing to show at the bottom, the name may take that line too.
    const int linesForName = last.isEmpty() ? 2 : 1;
    for (const QString &text :
         isNamed ? QStringList(Seats(table, texts)) : Name(table, texts, metrics, line.width(), linesForName)) {
        painter.drawText(line, Qt::AlignVCenter, text);
        line.translate(0, line.height());
    }
    // The font was set in points, for which QFont::pixelSize() returns -1; QFontInfo gives the
    // real pixels.
    SetFittingFont(painter, last, line.width(), QFontInfo(font).pixelSize(), leastAmount);
    painter.drawText(line, Qt::AlignVCenter, last);

    // Comes after the texts because it replaces the pen they are drawn with.
    PaintStateSign(painter, QRectF(place.right() - 18, place.top() + 6, 12, 12), table.state,
                   chosen ? Colour::Surface : colours.chosen);
    if (table.linked)
        PaintLink(painter, QPointF(place.right() - 28, place.top() + 12), chosen ? Colour::Surface : colours.chosen);
}

std::vector<int> FirstOfEachGroup(const std::vector<TTableInfo> &bills)
{
    std::vector<int> firsts;
    // Only neighbours are compared, so the bills of a group must stand together: masterBill A, A,
    // B, A gives 0, 2, 3. Neighbours with an empty masterBill count as one group.
    for (size_t i = 0; i < bills.size(); ++i)
        if (i == 0 || bills[i].masterBill != bills[i - 1].masterBill) firsts.push_back(int(i));
    return firsts;
}

void PaintGroupBand(QPainter &painter, const QRect &place, const std::vector<TTableInfo> &bills, int first)
{
    int guests = 0;
    Money amount;
    for (const TTableInfo &bill : bills) {
        // Goes through the whole list, not just from first on, and adds up each bill with the same
        // masterBill. first must be a valid index.
        if (bill.masterBill != bills[size_t(first)].masterBill) continue;
        guests += bill.guests;
        amount += bill.amount;
    }
    painter.setPen(Qt::NoPen);
    painter.setBrush(Colour::Band);
    painter.drawRoundedRect(place, 5, 5);
    painter.setPen(Colour::Text);
    painter.drawText(place.adjusted(8, 0, -8, 0), Qt::AlignVCenter,
                     QString("宾客人数：%1位  消费金额：%2元").arg(guests).arg(amount.InFen().Shortest()));
}
