/*
 * Puts a heading with a fold button above a grid that the caller made, and replaces heading and
 * rows together. Rows set while the grid is folded away are there when it is unfolded.
 */
#include "frontdesk/serving/lower_pane.h"

#include "ui/forms/commands.h"
#include "ui/forms/shown_text.h"

#include <QBoxLayout>
#include <QToolButton>

namespace {

constexpr int listHeight = 190;

} // namespace

LowerPane::LowerPane(Grid *grid) : heading_(new ShownText({}, "header")), grid_(grid)
{
    auto *fold = new QToolButton;
    fold->setText("[隐藏]");
    fold->setProperty("role", "small");
    // Folding by mouse leaves the keyboard focus where it was.
    fold->setFocusPolicy(Qt::NoFocus);
    OnClick(fold, [=] {
        grid->setVisible(grid->isHidden());
        // Read after the switch, so the text offers the opposite of the new state.
        fold->setText(grid->isHidden() ? "[显示]" : "[隐藏]");
    });
    auto *head = new QHBoxLayout;
    head->addWidget(heading_, 1);
    head->addWidget(fold);
    auto *column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->addLayout(head);
    column->addWidget(grid);
    grid->setFixedHeight(listHeight);
}

void LowerPane::Show(const QString &heading, Rows rows)
{
    heading_->setText(heading);
    grid_->SetRows(std::move(rows));
}
