/*
 * Prints a list on landscape A4 and shows it in a preview. The constructor copies columns and
 * rows, measures the texts, fits the column widths to the page and then finds the first line of
 * each page; PaintPage later draws one page from these results. All lengths are whole dots at 600
 * to the inch, and the painter is scaled to match. Measuring and painting must agree: TopHeight
 * with PaintTop, and HeightOf with PaintLine, or lines would run off the page.
 */
#include "core/tdm.h"
#include "ui/lists/grid.h"
#include "ui/templates/report_preview.h"
#include "ui/theme/palette.h"

#include <QPagedPaintDevice>
#include <QPainter>

#include <numeric>

namespace {

constexpr int dotsPerInch = 600; // the lists are laid out as finely as printers print
constexpr double millimetresPerInch = 25.4;

// Cut to whole dots: 1 mm is 23.6 dots and gives 23.
int Millimetres(double length) { return int(length * dotsPerInch / millimetresPerInch); }
// A point is 1/72 inch, so 9 points are 75 dots and 7 points are 58.
int Points(int size) { return size * dotsPerInch / 72; }

// An amount, a date, a phone number.
bool IsMostlyDigits(const QString &text)
{
    // More than half: "2024-05-01" has 8 digits in 10 characters and counts, "A1" has just half
    // and doesn't, nor does an empty text.
    return 2 * std::ranges::count_if(text, [](QChar one) { return one.isDigit(); }) > text.size();
}

// A list on paper: on top of every page the operator, the period and the page's number, on the first one the title. The
// columns are as wide as the page.
class GridPaper : public Printout {
public:
    GridPaper(const Grid &grid, const QString &title, const QString &period)
        : Printout(title.trimmed(), {{297, 210}, {12.7, 6.35, 12.7, 12.7}}), columns_(grid.Columns()),
          rows_(grid.GetRows()), sums_(Texts([this](const Column &column) { return column.FooterText(rows_); })),
          period_(period), page_(0, 0, Millimetres(paper_.Inside().width()), Millimetres(paper_.Inside().height())),
          font_(ReportTemplate::Font()), bold_(font_)
    {
        bold_.setBold(true);
        // Widths first: they decide where texts wrap, and so how high the lines are that are split
        // into pages.
        FitColumns();
        SplitIntoPages();
    }

    int PageCount() const override { return int(firstLines_.size()); }

    void PaintPage(QPainter &painter, int page) const override
    {
        const double pixels = ReportTemplate::PixelsPerMillimetre();
        painter.save();
        // Moved by the margins while the unit is still a pixel, then scaled so that 600 units are
        // 25.4 mm. From here on the dots of the layout can be drawn as they are.
        painter.translate(paper_.margins.left() * pixels, paper_.margins.top() * pixels);
        painter.scale(pixels * millimetresPerInch / dotsPerInch, pixels * millimetresPerInch / dotsPerInch);
        painter.setPen(QPen(Colour::TextBlack, Millimetres(0.1)));
        painter.setBrush(Qt::NoBrush);
        int y = PaintTop(painter, page);
        // A page ends where the next one begins; the last one goes on to the final line, sums
        // included.
        const size_t end = page + 1 < PageCount() ? firstLines_[page + 1] : LineCount();
        for (size_t line = firstLines_[page]; line < end; ++line)
            y = PaintLine(painter, y, TextsOf(line), FontOf(line));
        painter.restore();
    }

protected:
    void SetPaperOf(QPagedPaintDevice &device) const override
    {
        device.setPageSize(QPageSize(QPageSize::A4));
        device.setPageOrientation(QPageLayout::Landscape);
    }

private:
    template <class Function> QStringList Texts(Function textOf) const
    {
        QStringList texts;
        for (const Column &column : columns_) texts << textOf(column);
        return texts;
    }

    // The rows, and the sums when there are any.
    size_t LineCount() const { return rows_.size() + !sums_.join("").isEmpty(); }
    const QFont &FontOf(size_t line) const { return line < rows_.size() ? font_ : bold_; }
    QStringList TextsOf(size_t line) const
    {
        // The line after the last row is the sums: with 40 rows it has index 40 and LineCount is
        // 41.
        if (line == rows_.size()) return sums_;
        return Texts([&](const Column &column) { return column.Text(rows_[line]); });
    }
    QStringList Bands() const
    {
        return Texts([](const Column &column) { return column.band; });
    }
    QStringList Captions() const
    {
        return Texts([](const Column &column) { return column.caption; });
    }

    bool HasCaptions() const { return !Captions().join("").isEmpty(); }

    // Adds up line heights below the page's top and begins a new page with the line that no longer
    // fits. An empty list still has one page.
    void SplitIntoPages()
    {
        firstLines_ = {0};
        int y = TopHeight(0);
        for (size_t line = 0; line < LineCount(); ++line) {
            const int height = HeightOf(TextsOf(line), FontOf(line));
            // The second condition keeps a line that is higher than a whole page on the page it
            // begins; without it, such a first line would leave an empty page before it.
            if (y + height > page_.height() && line > firstLines_.back()) {
                firstLines_.push_back(line);
                // Any later page will do for the height, as only page 0 has the title.
                y = TopHeight(1);
            }
            y += height;
        }
    }

    int AllWidths() const { return std::accumulate(widths_.begin(), widths_.end(), 0); }

    // A wide list is printed smaller. If that isn't enough, its longest texts are wrapped: a number is torn apart last.
    void FitColumns()
    {
        constexpr int usualSize = 9, smallestSize = 7;
        Measure(usualSize);
        if (AllWidths() > page_.width()) Measure(smallestSize);
        while (AllWidths() > page_.width()) widths_[NextToNarrow()] -= Millimetres(1);
        const int all = AllWidths();
        // Spreads the rest, or what is missing, in proportion: 1000 and 2000 dots on a page of
        // 6000 become 2000 and 4000. Rounding down keeps the sum within the page.
        for (int &width : widths_) width = int(qint64(width) * page_.width() / all);
    }

    // Columns with room to give come before those without, and among equals the widest. A text
    // column of 900 dots gives way before one of 1000 whose longest number needs 990: 1000 - 23 is
    // less than 990. When none has room, the widest gives way all the same, so that FitColumns
    // comes to an end.
    size_t NextToNarrow() const
    {
        constexpr int narrowestText = 9; // millimetres: two characters
        const auto rank = [this](size_t i) {
            const bool hasRoom = widths_[i] - Millimetres(1) >= std::max(numberWidths_[i], Millimetres(narrowestText));
            return std::pair(hasRoom, widths_[i]);
        };
        size_t next = 0;
        for (size_t i = 1; i < widths_.size(); ++i)
            if (rank(i) > rank(next)) next = i;
        return next;
    }

    // Sets both fonts and measures every text, so calling it again with another size starts
    // afresh. The size is set in pixels because a dot of the layout is the painter's unit.
    void Measure(int pointSize)
    {
        font_.setPixelSize(Points(pointSize));
        bold_.setPixelSize(Points(pointSize));
        widths_.clear();
        numberWidths_.clear();
        // Measured in bold, as captions and sums are printed, though the rows are in the plain
        // font.
        const QFontMetrics metrics(bold_);
        for (const Column &column : columns_) {
            int width = 0, numberWidth = 0;
            const auto measure = [&](const QString &text) {
                // The 3 mm cover the 2 mm of space inside a cell and leave a little over, so that
                // a text that fits isn't wrapped.
                const int needed = metrics.horizontalAdvance(text) + Millimetres(3);
                width = std::max(width, needed);
                if (IsMostlyDigits(text)) numberWidth = std::max(numberWidth, needed);
            };
            measure(column.caption);
            measure(column.FooterText(rows_));
            for (const Row &row : rows_) measure(column.Text(row));
            widths_.push_back(width);
            numberWidths_.push_back(numberWidth);
        }
    }

    static int TitleHeight(int page) { return page == 0 ? Millimetres(9) : 0; }
    int BandHeight() const { return Bands().join("").isEmpty() ? 0 : Millimetres(7); }
    // What PaintTop takes up on this page; a part added there has to be counted here too.
    int TopHeight(int page) const
    {
        return operatorHeight + TitleHeight(page) + BandHeight() + (HasCaptions() ? HeightOf(Captions(), bold_) : 0);
    }

    // Gives the place below what it painted, like those that follow.
    int PaintTop(QPainter &painter, int page) const
    {
        painter.setFont(font_);
        painter.drawText(page_, Qt::AlignLeft | Qt::AlignTop, "  操作员：" + operator_);
        painter.drawText(page_, Qt::AlignHCenter | Qt::AlignTop, period_);
        painter.drawText(page_, Qt::AlignRight | Qt::AlignTop, "第" + QString::number(page + 1) + "页  ");
        int y = operatorHeight;
        if (page == 0) {
            QFont large = bold_;
            large.setPixelSize(Points(14));
            painter.setFont(large);
            painter.drawText(QRect(0, y, page_.width(), TitleHeight(page)), Qt::AlignHCenter | Qt::AlignTop, name_);
            y += TitleHeight(page);
        }
        if (BandHeight() > 0) PaintBands(painter, y);
        y += BandHeight();
        return HasCaptions() ? PaintLine(painter, y, Captions(), bold_) : y;
    }

    void PaintBands(QPainter &painter, int y) const
    {
        const QStringList bands = Bands();
        QRect cell(0, y, 0, BandHeight());
        painter.setFont(bold_);
        // Neighbours with the same band share a cell, which grows until the next band differs.
        // Bands A, A, B over widths 300, 200, 400 give cells from 0 to 500 and from 500 to 900.
        for (int i = 0; i < bands.size(); ++i) {
            cell.setWidth(cell.width() + widths_[i]);
            if (i + 1 < bands.size() && bands[i + 1] == bands[i]) continue;
            painter.drawRect(cell);
            painter.drawText(cell, Qt::AlignCenter, bands[i]);
            cell = QRect(cell.x() + cell.width(), y, 0, cell.height());
        }
    }

    // The highest text decides for the whole line. The width leaves out the space at both sides,
    // and the huge height lets a text wrap as often as it needs; the flag must be the one
    // PaintLine draws with.
    int HeightOf(const QStringList &texts, const QFont &font) const
    {
        const QFontMetrics metrics(font);
        int height = 0;
        for (int i = 0; i < texts.size(); ++i)
            height = std::max(
                height,
                metrics.boundingRect(QRect(0, 0, widths_[i] - Millimetres(2), 1 << 20), Qt::TextWrapAnywhere, texts[i])
                    .height());
        return height + Millimetres(2);
    }

    int PaintLine(QPainter &painter, int y, const QStringList &texts, const QFont &font) const
    {
        const int height = HeightOf(texts, font), space = Millimetres(1);
        painter.setFont(font);
        int x = 0;
        for (int i = 0; i < texts.size(); ++i) {
            const QRect cell(x, y, widths_[i], height);
            painter.drawRect(cell);
            // Captions and sums go through here too and so stand on the same side as the texts of
            // their column.
            const auto side = columns_[i].StandsRight() ? Qt::AlignRight : Qt::AlignLeft;
            painter.drawText(cell.adjusted(space, space, -space, -space),
                             int(side | Qt::AlignVCenter) | Qt::TextWrapAnywhere, texts[i]);
            x += widths_[i];
        }
        return y + height;
    }

    static inline const int operatorHeight = Millimetres(6.35);

    // The order of these members matters: sums_ is worked out from columns_ and rows_ and has to
    // be declared after them.
    const std::vector<Column> columns_; // as they were when the preview opened
    const Rows rows_;
    const QStringList sums_;
    const QString operator_ = DM().login.OperatorName, period_;
    const QRect page_;
    QFont font_, bold_;
    std::vector<int> widths_, numberWidths_; // of each column, and of its longest number
    std::vector<size_t> firstLines_;         // of each page
};

} // namespace

void printgrid(const Grid &grid, const QString &title, const QString &period)
{
    // The preview works on this object, which lives until exec() returns.
    const GridPaper paper(grid, title, period);
    ReportPreview(paper, title).exec();
}
