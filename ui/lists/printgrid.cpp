#include "core/tdm.h"
#include "ui/lists/grid.h"

#include <QPainter>
#include <QPrintPreviewDialog>
#include <QPrinter>

#include <numeric>

namespace {

// An amount, a date, a phone number.
bool IsMostlyDigits(const QString &text)
{
    return 2 * std::ranges::count_if(text, [](QChar one) { return one.isDigit(); }) > text.size();
}

// A list on paper: on top of every page the operator, the period and the page's number, on the first one the title. The columns
// are as wide as the page.
class GridPaper {
public:
    GridPaper(QPrinter &printer, const Grid &grid, const QString &title, const QString &period)
        : printer_(printer), grid_(grid), period_(period), painter_(&printer), page_(0, 0, printer.width(), printer.height())
    {
        bold_.setBold(true);
        FitColumns();
        StartPage();
        QFont large = bold_;
        large.setPointSize(14);
        painter_.setFont(large);
        painter_.drawText(QRect(0, y_, page_.width(), Millimetres(9)), Qt::AlignHCenter | Qt::AlignTop, title.trimmed());
        y_ += Millimetres(9);
    }

    void Paint()
    {
        PaintHead();
        for (const Row &row : grid_.GetRows()) {
            const QStringList texts = Texts([&](const Column &column) { return column.Text(row); });
            if (y_ + HeightOf(texts, font_) > page_.height()) {
                printer_.newPage();
                StartPage();
                PaintHead();
            }
            PaintLine(texts, font_);
        }
        const QStringList sums = Texts([this](const Column &column) { return column.FooterText(grid_.GetRows()); });
        if (!sums.join("").isEmpty()) PaintLine(sums, bold_);
    }

private:
    int Millimetres(double length) const { return int(length * printer_.resolution() / 25.4); }

    template <class Function> QStringList Texts(Function textOf) const
    {
        QStringList texts;
        for (const Column &column : grid_.Columns()) texts << textOf(column);
        return texts;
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
        for (int &width : widths_) width = int(qint64(width) * page_.width() / all);
    }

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

    void Measure(int pointSize)
    {
        font_.setPointSize(pointSize);
        bold_.setPointSize(pointSize);
        widths_.clear();
        numberWidths_.clear();
        const QFontMetrics metrics(bold_, &printer_);
        for (const Column &column : grid_.Columns()) {
            int width = 0, numberWidth = 0;
            const auto measure = [&](const QString &text) {
                const int needed = metrics.horizontalAdvance(text) + Millimetres(3);
                width = std::max(width, needed);
                if (IsMostlyDigits(text)) numberWidth = std::max(numberWidth, needed);
            };
            measure(column.caption);
            measure(column.FooterText(grid_.GetRows()));
            for (const Row &row : grid_.GetRows()) measure(column.Text(row));
            widths_.push_back(width);
            numberWidths_.push_back(numberWidth);
        }
    }

    void StartPage()
    {
        painter_.setFont(font_);
        painter_.drawText(page_, Qt::AlignLeft | Qt::AlignTop, "  操作员：" + DM().login.OperatorName);
        painter_.drawText(page_, Qt::AlignHCenter | Qt::AlignTop, period_);
        painter_.drawText(page_, Qt::AlignRight | Qt::AlignTop, "第" + QString::number(++pages_) + "页  ");
        y_ = Millimetres(6.35);
    }

    void PaintHead()
    {
        const QStringList bands = Texts([](const Column &column) { return column.band; });
        if (!bands.join("").isEmpty()) PaintBands(bands);
        PaintLine(Texts([](const Column &column) { return column.caption; }), bold_);
    }

    void PaintBands(const QStringList &bands)
    {
        QRect cell(0, y_, 0, Millimetres(7));
        painter_.setFont(bold_);
        for (int i = 0; i < bands.size(); ++i) {
            cell.setWidth(cell.width() + widths_[i]);
            if (i + 1 < bands.size() && bands[i + 1] == bands[i]) continue;
            painter_.drawRect(cell);
            painter_.drawText(cell, Qt::AlignCenter, bands[i]);
            cell = QRect(cell.x() + cell.width(), y_, 0, cell.height());
        }
        y_ += cell.height();
    }

    int HeightOf(const QStringList &texts, const QFont &font) const
    {
        const QFontMetrics metrics(font, &printer_);
        int height = 0;
        for (int i = 0; i < texts.size(); ++i)
            height = std::max(
                height, metrics.boundingRect(QRect(0, 0, widths_[i] - Millimetres(2), 1 << 20), Qt::TextWrapAnywhere, texts[i]).height());
        return height + Millimetres(2);
    }

    void PaintLine(const QStringList &texts, const QFont &font)
    {
        const int height = HeightOf(texts, font), space = Millimetres(1);
        painter_.setFont(font);
        int x = 0;
        for (int i = 0; i < texts.size(); ++i) {
            const QRect cell(x, y_, widths_[i], height);
            painter_.drawRect(cell);
            const auto side = grid_.Columns()[i].IsNumeric() ? Qt::AlignRight : Qt::AlignLeft;
            painter_.drawText(cell.adjusted(space, space, -space, -space), int(side | Qt::AlignVCenter) | Qt::TextWrapAnywhere, texts[i]);
            x += widths_[i];
        }
        y_ += height;
    }

    QPrinter &printer_;
    const Grid &grid_;
    const QString period_;
    QPainter painter_;
    const QRect page_;
    QFont font_, bold_;
    std::vector<int> widths_, numberWidths_; // of each column, and of its longest number
    int y_ = 0, pages_ = 0;
};

} // namespace

void printgrid(const Grid &grid, const QString &title, const QString &period)
{
    QPrinter printer(QPrinter::HighResolution);
    printer.setPageLayout({QPageSize(QPageSize::A4), QPageLayout::Landscape, {12.7, 6.35, 12.7, 12.7}, QPageLayout::Millimeter});
    QPrintPreviewDialog preview(&printer);
    preview.setWindowTitle("打印预览");
    preview.setWindowState(Qt::WindowMaximized);
    QObject::connect(&preview, &QPrintPreviewDialog::paintRequested,
                     [&](QPrinter *paper) { GridPaper(*paper, grid, title, period).Paint(); });
    preview.exec();
}
