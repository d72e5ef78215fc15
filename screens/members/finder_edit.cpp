/*
 * Lets the operator search by typing: each edit drops the earlier choice and Find fills the
 * floating list, from which Take moves the chosen row's key into the box and passes the row on.
 * Find and Take both put the focus in the box, and the event filter steers the list from there.
 */
#include "screens/members/finder_edit.h"

#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/theme/theme.h"

#include <QKeyEvent>
#include <QTableView>

FinderEdit::FinderEdit(QWidget &dialog, Description description)
    : description_(std::move(description)),
      found_(new Grid(description_.columns, description_.columns.front().field, &dialog))
{
    setPlaceholderText(description_.hint);
    setToolTip(description_.hint);
    ShareKeys(*this, found_->View());
    found_->hide();
    found_->setAutoFillBackground(true);
    found_->SetEmptyText("没有找到符合条件的记录");
    found_->OnKey(Qt::Key_Return, [this] { Take(); });
    found_->OnDoubleClick([this] { Take(); });
    // textEdited comes from the operator's editing only, so the setText in Take does not drop the
    // row just taken.
    connect(this, &QLineEdit::textEdited, this, [this] {
        description_.drop();
        ShowErrorsOf([this] { Find(Value()); });
    });
    connect(qApp, &QApplication::focusChanged, found_, [this](QWidget *, QWidget *now) {
        // A null `now` means that no widget of the program has the focus, as after switching to
        // another program; the list then stays open.
        if (now && now != this && now->window() == found_->window() && !found_->isAncestorOf(now)) found_->hide();
    });
}

void FinderEdit::Find(const QString &typed)
{
    constexpr int margin = 24;
    if (typed.isEmpty()) found_->SetUnchosen(description_.find(typed)); // nobody is simply the first one
    else found_->SetFound(description_.find(typed), typed);
    const int top = mapTo(window(), rect().bottomLeft()).y() + 4;
    found_->setGeometry(QRect(QPoint(margin, top), window()->rect().bottomRight() - QPoint(margin, margin * 3)));
    found_->raise();
    found_->show();
    setFocus();
}

void FinderEdit::Take()
{
    const auto row = found_->Current();
    if (!row) return;
    // Comes before the hiding, since Qt passes the focus on to another widget when the one that
    // has it is hidden.
    setFocus();
    found_->hide();
    setText(row->Text(description_.columns.front().field));
    description_.take(*row);
}

// Installed last, so that it sees the keys before the dialog walks on with them.
void FinderEdit::showEvent(QShowEvent *event)
{
    installEventFilter(this);
    TextEdit::showEvent(event);
}

bool FinderEdit::eventFilter(QObject *, QEvent *event)
{
    const int key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event)->key() : 0;
    if (IsEnter(key)) {
        RunCommand([this] {
            if (found_->isVisible()) Take();
            else Find(Value());
        });
        return true;
    }
    if ((key != Qt::Key_Up && key != Qt::Key_Down) || !found_->isVisible()) return false;
    // Without a current row its number is -1, so Down picks row 0. Steps beyond either end are
    // ignored by selectRow.
    found_->View().selectRow(found_->View().currentIndex().row() + (key == Qt::Key_Up ? -1 : 1));
    return true;
}
