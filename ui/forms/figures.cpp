/*
 * Puts a caption and an empty ShownText into a layout of the caller's and returns the ShownText,
 * to be filled later. The caption is the value's buddy, which ties the two together. The new
 * widgets get their parent from the layout they are added to.
 */
#include "ui/forms/figures.h"

#include "ui/forms/entry_fields.h"

#include <QGridLayout>

namespace {

QLabel *CaptionOf(ShownText &value, const QString &text)
{
    auto *caption = new QLabel(text);
    caption->setProperty("role", "caption");
    caption->setBuddy(&value);
    return caption;
}

} // namespace

ShownText *AddFact(QBoxLayout &row, const QString &caption, const char *role)
{
    auto *value = new ShownText;
    value->setProperty("role", role);
    row.addWidget(CaptionOf(*value, caption));
    row.addWidget(value);
    // The space follows the value, so it separates this fact from the next one in the same row.
    row.addSpacing(14);
    return value;
}

ShownText *AddFact(QGridLayout &rows, int row, const QString &caption)
{
    auto *value = new ShownText;
    rows.addWidget(CaptionOf(*value, caption), row, 0);
    rows.addWidget(value, row, 1);
    return value;
}

// The pair takes column and column + 1, so a second amount in the same row has to begin at column
// + 2 or later.
ShownText *AddAmount(QGridLayout &rows, int row, int column, const QString &caption, const char *role, int size)
{
    auto *amount = new ShownText;
    amount->setProperty("role", role);
    amount->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    if (size > 0) SetTextSize(*amount, size);
    rows.addWidget(CaptionOf(*amount, caption), row, column);
    rows.addWidget(amount, row, column + 1);
    return amount;
}

void SetTextSize(QWidget &widget, int points)
{
    QFont font = widget.font();
    font.setPointSize(points);
    widget.setFont(font);
}
