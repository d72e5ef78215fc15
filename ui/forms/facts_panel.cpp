/*
 * Facts are laid out in a grid in which each takes three columns: caption, value and a gap. row_
 * and place_ say where the next one goes, and place_ - 1 is the one added last, which AddAmount
 * and AddBeside rely on. Afterwards a fact is found by the text of its caption, and its value
 * through the caption's buddy.
 */
#include "ui/forms/facts_panel.h"

#include <QGridLayout>

#include <algorithm>

namespace {

enum Cell { CaptionCell, ValueCell, GapCell, CellsOfFact };
constexpr int gap = 6; // with the spacing, between two facts

} // namespace

FactsPanel::FactsPanel(int inRow, const std::vector<Fact> &facts) : rows_(new QGridLayout), inRow_(inRow)
{
    auto *all = new QHBoxLayout(this);
    all->setContentsMargins(0, 0, 0, 0);
    all->addLayout(rows_);
    // The stretch takes the spare width on the right, so the facts stay together on the left.
    if (inRow == OneRow) all->addStretch();
    rows_->setHorizontalSpacing(8);
    rows_->setVerticalSpacing(4);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    for (const Fact &fact : facts) Add(fact);
}

ShownText *FactsPanel::Add(const Fact &fact)
{
    // The row changes only when another fact comes, so a full last row leaves no empty one behind
    // it. With OneRow it never changes here.
    if (inRow_ != OneRow && place_ == inRow_) NextRow();
    // The second fact of a row has place 1 and so begins at column 3: caption in 3, value in 4.
    // The gap before it is column 2, which belongs to the first fact (3 - 3 + 2).
    const int first = place_++ * CellsOfFact;
    auto *caption = new QLabel(fact.caption);
    auto *value = new ShownText(fact.value, fact.role);
    caption->setTextFormat(Qt::PlainText);
    caption->setProperty("role", "caption");
    caption->setBuddy(value);
    captions_.push_back(caption);

    rows_->addWidget(caption, row_, first + CaptionCell);
    rows_->addWidget(value, row_, first + ValueCell);
    if (inRow_ != OneRow) rows_->setColumnStretch(first + ValueCell, 1);
    if (first > 0) rows_->setColumnMinimumWidth(first - CellsOfFact + GapCell, gap);
    return value;
}

ShownText *FactsPanel::AddAmount(const Fact &fact, int points)
{
    ShownText *amount = Add(fact);
    amount->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    // Add has just given the stretch to the value column; it moves to the gap column here. Columns
    // are shared by all rows, so this also holds for the facts above and below.
    if (inRow_ > 1) { // an amount stands near its own caption, and the spare width before the next one
        const int first = (place_ - 1) * CellsOfFact;
        rows_->setColumnStretch(first + ValueCell, 0);
        rows_->setColumnStretch(first + GapCell, 1);
    }
    if (points > 0) {
        // The size has to be set before the height is worked out from the font: 20 pixels give a
        // height of 24.
        SetTextSize(*amount, points);
        // The line of a Chinese font is half as high again; digits don't need it.
        amount->setFixedHeight(QFontInfo(amount->font()).pixelSize() * 6 / 5);
    }
    return amount;
}

void FactsPanel::AddBeside(QWidget *widget)
{
    // Over the rows around it: it may be taller than a line of text.
    const int above = std::min(row_, 1);
    // Call it after adding a fact and before NextRow, which sets place_ to 0 and would make the
    // column negative. In row 0 the widget covers that row alone; in row 2 it covers rows 1 to 3,
    // so its middle is level with the amount.
    rows_->addWidget(widget, row_ - above, (place_ - 1) * CellsOfFact + ValueCell, 2 * above + 1, 1,
                     Qt::AlignLeft | Qt::AlignVCenter);
}

void FactsPanel::NextRow()
{
    ++row_;
    place_ = 0;
}

// The text must match exactly, and of two equal captions the first is found. An unknown one
// throws, so a caption changed in Add must also be changed where it is looked up.
QLabel &FactsPanel::Caption(const QString &text) const
{
    const auto found = std::ranges::find(captions_, text, &QLabel::text);
    if (found == captions_.end()) throw std::logic_error("no such fact: " + text.toStdString());
    return **found;
}

void FactsPanel::Set(const QString &caption, const QString &value)
{
    // The cast holds because Add makes a ShownText the buddy of every caption in the list.
    static_cast<ShownText *>(Caption(caption).buddy())->setText(value);
}

void FactsPanel::LetWrap(const QString &caption)
{
    QLabel &label = Caption(caption);
    // The caption stays level with the first line when the value grows to several.
    label.setAlignment(Qt::AlignTop);
    static_cast<ShownText *>(label.buddy())->setWordWrap(true);
}

void FactsPanel::SetShown(const QString &caption, bool isShown)
{
    QLabel &label = Caption(caption);
    label.setVisible(isShown);
    label.buddy()->setVisible(isShown);
}

void SetTextSize(QWidget &widget, int points)
{
    QFont font = widget.font();
    font.setPointSize(points);
    widget.setFont(font);
}
