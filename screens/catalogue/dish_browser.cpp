/*
 * Joins a search box, a button and a grid of dishes into one widget for picking a dish. Each
 * change of the text narrows the grid through a filter, and the button, Enter and a double click
 * all end in Take, which hands the current row to the caller's function. The keyboard focus can
 * stay in the box meanwhile, because the event filter passes the arrow keys on to the grid.
 */
#include "screens/catalogue/dish_browser.h"

#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/plain_button.h"
#include "ui/forms/shown_fields.h"
#include "ui/theme/theme.h"

#include <QBoxLayout>
#include <QCoreApplication>
#include <QKeyEvent>
#include <QPushButton>
#include <QTableView>

DishBrowser::DishBrowser(Description description) : take_(std::move(description.take)), text_(new SearchEdit)
{
    LeaveOutOfLog(*this);
    // There has to be at least one column, since the first one carries the count.
    description.columns.front().footer = Footer::Count;
    dishes_ = new Grid(std::move(description.columns), "cpxx_bh");
    dishes_->SetEmptyText("没有找到菜品");
    dishes_->OnKey(Qt::Key_Return, [this] { Take(); });
    dishes_->OnDoubleClick([this] { Take(); });
    text_->installEventFilter(this);
    ShareKeys(*text_, dishes_->View());
    connect(text_, &QLineEdit::textChanged, this, [this] { Narrow(); });
    auto *bar = new QHBoxLayout;
    AddCaptioned(bar, description.caption, text_, 1);
    bar->addWidget(PlainButton(description.button, [this] { Take(); }));
    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(0, 0, 0, 0);
    all->addLayout(bar);
    all->addWidget(dishes_, 1);
    setFocusProxy(text_);
}

void DishBrowser::Take()
{
    // With no current dish, as when nothing matches, the caller isn't called.
    if (const auto dish = dishes_->Current()) take_(*dish);
}

void DishBrowser::Narrow()
{
    // The filter keeps its own copy of the text, which is why it has to be set again after each
    // change. An empty text is contained in every field and so shows all dishes.
    dishes_->SetFilter([typed = text_->Value()](const Row &dish) {
        const auto has = [&](const char *field) { return dish.Text(field).contains(typed, Qt::CaseInsensitive); };
        return has("cpxx_bh") || has("cpxx_mc") || has("cpxx_jm");
    });
    dishes_->ChooseWhole(text_->Value(), {"cpxx_bh", "cpxx_mc", "cpxx_jm"});
}

bool DishBrowser::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::KeyPress) return QWidget::eventFilter(watched, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    if (IsEnter(key)) RunCommand([this] { Take(); });
    else if (key == Qt::Key_Up || key == Qt::Key_Down) QCoreApplication::sendEvent(&dishes_->View(), event);
    else return false;
    // True stops the event here, so the box doesn't see Enter or the arrows as well. Other keys
    // have returned false above and reach it as typing.
    return true;
}
