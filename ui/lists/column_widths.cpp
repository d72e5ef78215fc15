#include "ui/lists/column_widths.h"

#include <QFontMetrics>
#include <QRegularExpression>

#include <numeric>

namespace {

constexpr int margins = 22;    // left and right of a text, together
constexpr int narrow = 180;    // for texts that must give way: still a whole bill number in the touch font
constexpr int narrowest = 110; // only where all fits then
constexpr int shortName = 66;  // likewise: a person's name, or of a dish what is better than a sum out of sight
constexpr int forNumbers = 80, forTyping = 110;
constexpr size_t manyRows = 20;
constexpr size_t mostMeasured = 2000;

// Chinese characters are twice as wide as others: finds the longest text without measuring each.
int Weight(const QString &text)
{
    return std::accumulate(text.begin(), text.end(), 0,
                           [](int sum, QChar c) { return sum + (c.unicode() > 0xff ? 2 : 1); });
}

// Numbers come first. Gives what is left then.
int WidenNumbers(const std::vector<Column> &columns, std::vector<int> &widths, int spare)
{
    for (size_t i = 0; i < widths.size(); ++i) {
        if (!columns[i].IsNumeric() || widths[i] == 0) continue; // a hidden one stays so
        const int more = std::clamp((columns[i].retyped ? forTyping : forNumbers) - widths[i], 0, spare);
        widths[i] += more;
        spare -= more;
    }
    return spare;
}

bool IsText(const Column &column) { return !column.IsNumeric() && !column.Shows<CheckBox>(); }

// Names, addresses and remarks are worth more room than codes, times and units.
bool MayGrow(const Column &column)
{
    static const QRegularExpression longTexts("(?<!排)名|菜品$|地址|备注|说明|内容|原因|事由|要求");
    return IsText(column) && column.caption.contains(longTexts);
}

// By the square of their widths, so that long texts get nearly all.
void WidenTexts(const std::vector<Column> &columns, std::vector<int> &widths, int spare)
{
    const bool hasLongTexts = std::ranges::any_of(columns, MayGrow);
    std::vector<qint64> claims;
    for (size_t i = 0; i < widths.size(); ++i)
        claims.push_back((hasLongTexts ? MayGrow : IsText)(columns[i]) ? qint64(widths[i]) * widths[i] : 0);
    qint64 all = std::accumulate(claims.begin(), claims.end(), qint64(0));
    if (all == 0) widths.front() += spare;
    for (size_t i = 0; all > 0; ++i) { // whoever is last takes the rest
        const int share = int(spare * claims[i] / all);
        widths[i] += share;
        spare -= share;
        all -= claims[i];
    }
}

// No text that gives way is wider than `most`.
std::vector<int> Shortened(const std::vector<Column> &columns, std::vector<int> widths, int most,
                           bool (*givesWay)(const Column &) = IsText)
{
    for (size_t i = 0; i < widths.size(); ++i)
        if (givesWay(columns[i])) widths[i] = std::min(widths[i], most);
    return widths;
}

int Total(const std::vector<int> &widths) { return std::accumulate(widths.begin(), widths.end(), 0); }

} // namespace

int NaturalWidth(const Column &column, const Rows &rows, const QFont &font)
{
    QFont bold = font;
    bold.setBold(true);
    const int header = QFontMetrics(bold).horizontalAdvance(column.caption);
    if (column.Shows<CheckBox>()) return header + margins;
    const size_t step = rows.size() / mostMeasured + 1; // of a very long list a part is enough
    QString longest = column.widest;
    for (size_t row = 0; row < rows.size(); row += step)
        if (const QString text = column.Text(rows[row]); Weight(text) > Weight(longest)) longest = text;
    if (column.footer == Footer::Sum && rows.size() >= manyRows)
        longest += QString::number(rows.size()); // room for the sum's digits
    return std::max(header, QFontMetrics(font).horizontalAdvance(longest)) + margins;
}

std::vector<int> FittedWidths(const std::vector<Column> &columns, std::vector<int> widths, int width)
{
    const int spare = width - Total(widths);
    if (spare >= 0) {
        WidenTexts(columns, widths, WidenNumbers(columns, widths, spare));
        return widths;
    }
    const bool allFits = Total(Shortened(columns, widths, narrowest)) <= width;
    if (!allFits && Total(Shortened(columns, widths, shortName, MayGrow)) > width)
        return Shortened(columns, widths, narrow); // the list scrolls
    const auto givesWay = allFits ? IsText : MayGrow;
    int most = std::ranges::max(widths);
    while (Total(Shortened(columns, widths, most, givesWay)) > width) --most;
    widths = Shortened(columns, widths, most, givesWay);
    WidenTexts(columns, widths, width - Total(widths));
    return widths;
}
