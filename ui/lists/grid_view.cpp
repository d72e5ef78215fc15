#include "ui/lists/grid_view.h"

#include "ui/forms/commands.h"
#include "ui/forms/money_edit.h"
#include "ui/lists/band_header.h"
#include "ui/theme/palette.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QPainter>
#include <QScopedValueRollback>
#include <QStyledItemDelegate>

#include <numeric>

namespace {

constexpr int heightOfRows = 32;
constexpr int margins = 22;    // left and right of a text, together
constexpr int narrowest = 160; // for a column that must give way

// Chinese characters are twice as wide as others: finds the longest text without measuring each.
int Weight(const QString &text)
{
    return std::accumulate(text.begin(), text.end(), 0, [](int sum, QChar c) { return sum + (c.unicode() > 0xff ? 2 : 1); });
}

// Where an amount is typed over.
class AmountEditor : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;
    QWidget *createEditor(QWidget *parent, const QStyleOptionViewItem &, const QModelIndex &) const override
    {
        auto *editor = new MoneyEdit;
        editor->setParent(parent);
        return editor;
    }
    void setEditorData(QWidget *editor, const QModelIndex &cell) const override
    {
        static_cast<MoneyEdit *>(editor)->setText(cell.data().toString());
    }
    void setModelData(QWidget *editor, QAbstractItemModel *model, const QModelIndex &cell) const override
    {
        model->setData(cell, static_cast<MoneyEdit *>(editor)->text());
    }
};

} // namespace

GridView::GridView(GridModel &model) : model_(model)
{
    setModel(&model);
    setSelectionBehavior(SelectRows);
    setSelectionMode(SingleSelection);
    setEditTriggers(NoEditTriggers);
    setAlternatingRowColors(true);
    setShowGrid(false);
    setWordWrap(false);
    setTabKeyNavigation(false);
    setHorizontalScrollMode(ScrollPerPixel);
    verticalHeader()->hide();
    verticalHeader()->setSectionResizeMode(QHeaderView::Fixed);
    verticalHeader()->setDefaultSectionSize(heightOfRows);
    const auto has = [&](auto what) { return std::ranges::any_of(model.Columns(), what); };
    if (has([](const Column &column) { return !column.band.isEmpty(); })) setHorizontalHeader(new BandHeader(model));
    if (has([](const Column &column) { return column.retyped && !column.Shows<CheckBox>(); })) LetAmountsBeTyped();
    horizontalHeader()->setHighlightSections(false);
    connect(horizontalHeader(), &QHeaderView::sectionResized, this, [this] { fittedByHand_ |= !fitting_; });
}

// A click or the first digit begins.
void GridView::LetAmountsBeTyped()
{
    setItemDelegate(new AmountEditor(this));
    setEditTriggers(AnyKeyPressed | EditKeyPressed);
    connect(this, &QTableView::clicked, this, [this](const QModelIndex &cell) {
        if (cell.flags() & Qt::ItemIsEditable) edit(cell);
    });
}

void GridView::MeasureColumns()
{
    naturalWidths_.clear();
    for (const Column &column : model_.Columns()) naturalWidths_.push_back(NaturalWidth(column));
    FitColumns();
}

int GridView::NaturalWidth(const Column &column) const
{
    QFont bold = font();
    bold.setBold(true);
    const int header = QFontMetrics(bold).horizontalAdvance(column.caption);
    if (column.Shows<CheckBox>()) return header + margins;
    const Rows &rows = model_.GetRows();
    const size_t step = rows.size() / 2000 + 1; // of a very long list a part is enough
    QString longest;
    for (size_t row = 0; row < rows.size(); row += step)
        if (const QString text = column.Text(rows[row]); Weight(text) > Weight(longest)) longest = text;
    return std::max(header, fontMetrics().horizontalAdvance(longest)) + margins;
}

// Texts share what is left over, long ones more of it: amounts and boxes look lost in a wide column.
void GridView::Widen(std::vector<int> &widths, int left) const
{
    const auto takes = [this](size_t column) {
        const Column &one = model_.Columns()[column];
        return one.IsNumeric() || one.Shows<CheckBox>() ? 0 : naturalWidths_[column];
    };
    int texts = 0;
    for (size_t column = 0; column < widths.size(); ++column) texts += takes(column);
    if (texts == 0) widths.front() += left;
    for (size_t column = 0; texts > 0; ++column) { // whoever is last takes the rest
        const int natural = takes(column), share = left * natural / texts;
        widths[column] += share;
        left -= share;
        texts -= natural;
    }
}

void GridView::FitColumns()
{
    if (fittedByHand_ || naturalWidths_.empty()) return;
    std::vector<int> widths = naturalWidths_;
    const int left = viewport()->width() - std::accumulate(widths.begin(), widths.end(), 0);
    if (left >= 0) {
        Widen(widths, left);
    } else {
        const auto widest = std::max_element(widths.begin(), widths.end());
        *widest = std::max(*widest + left, std::min(*widest, narrowest));
    }
    const QScopedValueRollback fitting(fitting_, true);
    for (int column = 0; column < int(widths.size()); ++column) setColumnWidth(column, widths[column]);
}

void GridView::keyPressEvent(QKeyEvent *event)
{
    const int key = event->key() == Qt::Key_Enter ? int(Qt::Key_Return) : event->key();
    const auto action = keys_.find(key);
    if (action == keys_.end() || event->modifiers() & ~Qt::KeypadModifier) return QTableView::keyPressEvent(event);
    RunCommand(std::function(action->second)); // a copy: the action may close the window
}

void GridView::paintEvent(QPaintEvent *event)
{
    QTableView::paintEvent(event);
    if (model_.rowCount() > 0 || emptyText.isEmpty()) return;
    QPainter painter(viewport());
    painter.setPen(Colour::Caption);
    painter.drawText(viewport()->rect().adjusted(24, 24, -24, -24), Qt::AlignCenter | Qt::TextWordWrap, emptyText);
}

void GridView::resizeEvent(QResizeEvent *event)
{
    QTableView::resizeEvent(event);
    FitColumns();
}
