/*
 * Shows found rows over the form and passes the chosen one to take_. Offer fills, places and shows
 * the panel; Take and Cancel hide it again. Being hidden is its idle state: Enter in the box then
 * goes to onEnterUnfound, and Esc passes through to the form.
 */
#include "stockroom/common/pick_panel.h"

#include "stockroom/common/commands.h"
#include "ui/forms/commands.h"
#include "ui/forms/plain_button.h"

#include <QKeyEvent>

namespace stockroom {

namespace {

constexpr QSize usualSize(680, 320);

} // namespace

PickPanel::PickPanel(QWidget *form, QLineEdit *box, const Columns &columns, std::function<void(const Row &)> take)
    : QFrame(form), box_(box), list_(new Grid(columns, columns.front().field)), buttons_(new QHBoxLayout),
      take_(std::move(take))
{
    setProperty("role", "popup");
    auto *layout = new QVBoxLayout(this);
    layout->addWidget(list_, 1);
    layout->addLayout(buttons_);
    buttons_->addStretch();
    AddButton("取消", [this] { Cancel(); });
    AddButton("选中", [this] { Take(); });

    SteerFrom(box, list_);
    OnEnter(box, [this] { Take(); });
    list_->OnKey(Qt::Key_Return, [this] { Take(); });
    list_->OnDoubleClick([this] { Take(); });
    // Esc is watched for on the box and on the panel, which as the parent gets the keys that the
    // list leaves.
    box->installEventFilter(this);
    installEventFilter(this);
    hide();
}

bool PickPanel::eventFilter(QObject *, QEvent *event)
{
    if (isHidden() || event->type() != QEvent::KeyPress || static_cast<QKeyEvent *>(event)->key() != Qt::Key_Escape)
        return false;
    Cancel();
    event->accept();
    return true;
}

void PickPanel::Cancel()
{
    hide();
    box_->setFocus();
}

void PickPanel::AddButton(const QString &caption, std::function<void()> action)
{
    // The stretch is at 0, so a new button lands left of the earlier ones.
    buttons_->insertWidget(1, PlainButton(caption, std::move(action)));
}

void PickPanel::Offer(Rows rows)
{
    list_->SetFound(std::move(rows), box_->text().trimmed());
    const QWidget &form = *parentWidget();
    const QPoint corner = box_->mapTo(&form, box_->rect().bottomLeft());
    // In a form 1000 wide and 600 high with the box's lower left corner at (400, 100), the panel
    // keeps 680 by 320 and moves left to x = 320, so that its right edge stays inside.
    resize(usualSize.boundedTo({form.width(), form.height() - corner.y()}));
    move(std::min(corner.x(), form.width() - width()), corner.y() + 2);
    show();
    raise();
}

void PickPanel::Take()
{
    if (isHidden()) return onEnterUnfound();
    const auto row = list_->Current();
    if (!row) return;
    hide();
    take_(*row);
}

} // namespace stockroom
