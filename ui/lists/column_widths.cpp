#include "ui/lists/column_widths.h"

#include "ui/theme/caption_header.h"

#include <QFontMetrics>
#include <QRegularExpression>

#include <numeric>

namespace {

constexpr int narrow = 180;          // for texts that must give way: still a whole bill number in the touch font
constexpr int narrowest = 110;       // only where all fits then
constexpr int shortName = 78;        // likewise: "普通宾客", or of a dish what is better than a sum out of sight
constexpr int box = 18;              // of a tick
constexpr qint64 mostClaimed = 1000; // keeps the products small
constexpr int forNumbers = 80, forTyping = 110;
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
        // A hidden one stays so, and one that names its widest text has what it needs.
        if (!columns[i].IsNumeric() || widths[i] == 0 || !columns[i].widest.isEmpty()) continue;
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
    static const QRegularExpression longTexts("(?<!排)名|菜品$|项目$|地址|备注|说明|内容|原因|事由|要求");
    return IsText(column) && column.caption.contains(longTexts);
}

bool IsName(const Column &column)
{
    static const QRegularExpression names("(?<!排)名|菜品$|项目$");
    return IsText(column) && column.caption.contains(names);
}

bool IsOtherText(const Column &column) { return IsText(column) && !IsName(column); }

// A phone, a date, a bill's number: with a part missing it is another one.
bool IsNumberLike(const QString &text)
{
    return !text.isEmpty() && std::ranges::count_if(text, [](QChar c) { return c.isDigit(); }) * 2 >= text.size();
}

// Long texts get nearly all, a column that only its caption makes wide hardly anything.
void WidenTexts(const std::vector<Column> &columns, const std::vector<ColumnWidth> &natural, std::vector<int> &widths,
                int spare)
{
    const bool hasLongTexts = std::ranges::any_of(columns, MayGrow);
    std::vector<qint64> claims;
    for (size_t i = 0; i < widths.size(); ++i) {
        const qint64 square = qint64(natural[i].least) * natural[i].least;
        claims.push_back((hasLongTexts ? MayGrow : IsText)(columns[i]) ? square * square / mostClaimed : 0);
    }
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
std::vector<int> Shortened(const std::vector<Column> &columns, const std::vector<ColumnWidth> &natural,
                           std::vector<int> widths, int most, bool (*givesWay)(const Column &) = IsText)
{
    for (size_t i = 0; i < widths.size(); ++i)
        if (givesWay(columns[i]) && !natural[i].staysWhole) widths[i] = std::min(widths[i], most);
    return widths;
}

int Total(const std::vector<int> &widths) { return std::accumulate(widths.begin(), widths.end(), 0); }

// From the right, where what matters least stands.
void NarrowCaptions(const std::vector<ColumnWidth> &natural, int ColumnWidth::*least, std::vector<int> &widths,
                    int width)
{
    int lacking = Total(widths) - width;
    for (size_t i = widths.size(); i-- > 0 && lacking > 0;) {
        const int given = std::clamp(widths[i] - natural[i].*least, 0, lacking);
        widths[i] -= given;
        lacking -= given;
    }
}

} // namespace

ColumnWidth NaturalWidth(const Column &column, const Rows &rows, const QString &footer, const QFont &font, int margins)
{
    QFont bold = font;
    bold.setBold(true);
    const int header = QFontMetrics(bold).horizontalAdvance(column.caption);
    const int stacked = CaptionHeader::LeastWidth(column.caption, font);
    const int small = column.caption.size() == 2 ? 2 * stacked : stacked;
    const auto widths = [&](int text, bool staysWhole) -> ColumnWidth {
        return {std::max(header, text) + margins, std::max(small, text) + margins, std::max(stacked, text) + margins,
                staysWhole};
    };
    if (column.Shows<CheckBox>()) return widths(box, true);
    const size_t step = rows.size() / mostMeasured + 1; // of a very long list a part is enough
    QString longest = column.widest;
    for (size_t row = 0; row < rows.size(); row += step)
        if (const QString text = column.Text(rows[row]); Weight(text) > Weight(longest)) longest = text;
    int text = QFontMetrics(font).horizontalAdvance(longest);
    if (column.IsNumeric()) text = std::max(text, QFontMetrics(bold).horizontalAdvance(footer));
    return widths(text, IsNumberLike(longest));
}

std::vector<int> FittedWidths(const std::vector<Column> &columns, const std::vector<ColumnWidth> &natural, int width)
{
    std::vector<int> widths;
    for (const ColumnWidth &column : natural) widths.push_back(column.natural);
    const int spare = width - Total(widths);
    if (spare >= 0) {
        WidenTexts(columns, natural, widths, WidenNumbers(columns, widths, spare));
        return widths;
    }
    const std::vector<int> wide = widths;
    NarrowCaptions(natural, &ColumnWidth::less, widths, width);
    for (const int most : {narrowest, shortName})
        for (const auto givesWay : {IsOtherText, IsName}) {
            if (givesWay == IsName) NarrowCaptions(natural, &ColumnWidth::least, widths, width);
            if (Total(widths) <= width) return widths;
            const std::vector<int> before = widths;
            int longest = std::ranges::max(widths);
            while (longest > most && Total(widths) > width)
                widths = Shortened(columns, natural, before, --longest, givesWay);
        }
    if (Total(widths) <= width) return widths;
    return Shortened(columns, natural, wide, narrow); // the list scrolls
}
