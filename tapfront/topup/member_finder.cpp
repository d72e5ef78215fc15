/*
 * Searches members by card number, name or short code and hands the chosen one to the form below.
 * Typing and outside calls both go through FindMembers, which announces the search by onSearch and
 * fills the list; Enter, a double click and the button go through Choose, which closes the panel
 * and calls onChosen. Neither callback is tested before its call, so the form must set both before
 * the first search.
 */
#include "tapfront/topup/member_finder.h"

#include "rules/members/members.h"
#include "ui/forms/commands.h"
#include "ui/forms/shown_text.h"
#include "ui/lists/grid.h"
#include "ui/theme/theme.h"
#include "ui/touch/keypad.h"
#include "ui/touch/touch_button.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QTableView>

namespace tapfront {

constexpr int mostFound = 100; // the next key narrows them anyway

MemberFinder::MemberFinder(Database &db, QWidget &form)
    : FloatingPanel("Panel1", form, new QGridLayout), db_(db), search_(new QLineEdit),
      list_(new Grid({{"会员卡号", "m_kh"}, {"会员姓名", "m_mc"}, {"会员类型", "hyjb_mc"}, {"性别", "m_xb"}}, "m_kh"))
{
    search_->setObjectName("ed_find");
    search_->setProperty("role", "large");
    search_->setPlaceholderText("卡号、姓名、简码");
    search_->installEventFilter(this);
    ShareKeys(*search_, list_->View());
    // textEdited comes only from the user's typing. FindMembers can thus call setText without
    // starting a second search.
    connect(search_, &QLineEdit::textEdited, this,
            [this](const QString &text) { ShowErrorsOf([&] { FindMembers(text); }); });
    list_->SetEmptyText("没有找到可用的会员");
    list_->OnDoubleClick([this] { Choose(); });
    list_->OnKey(Qt::Key_Return, [this] { Choose(); });

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(8);
    QPushButton *take = PageButton("bt_Find", "确定(Enter)", [this] { RunCommand([this] { Choose(); }); });
    take->setProperty("role", "main");
    buttons->addWidget(take);
    buttons->addWidget(PageButton("bt_Hide", "取消(Esc)", [this] { Dismiss(); }));

    auto *places = static_cast<QGridLayout *>(layout());
    places->setContentsMargins(22, 16, 22, 18);
    places->setHorizontalSpacing(24);
    places->addWidget(new ShownText("查找会员", "title"), 0, 0);
    places->addWidget(list_, 1, 0, 4, 1);
    places->addWidget(search_, 1, 1);
    places->addWidget(new Keypad(Keypad::Calculator, search_), 2, 1);
    places->addLayout(buttons, 4, 1);
    places->setRowStretch(3, 1);
    places->setColumnStretch(0, 1);
}

// The rows returned are those of the list, so the next search replaces them.
const Rows &MemberFinder::FindMembers(const QString &text)
{
    if (search_->text() != text) search_->setText(text);
    onSearch();
    const QString typed = text.trimmed();
    Rows found = Members(db_).Search(text, {.most = mostFound});
    if (typed.isEmpty()) list_->SetUnchosen(std::move(found));
    else list_->SetFound(std::move(found), {});
    list_->ChooseWhole(typed, {"m_kh"}); // before names
    list_->ChooseWhole(typed, {"m_kh", "m_mc", "m_mcjm"});
    return list_->GetRows();
}

void MemberFinder::Open()
{
    setFixedSize(parentWidget()->size());
    // Toggle would close a panel that is already open.
    if (isHidden()) Toggle(*parentWidget());
    search_->setFocus();
    search_->selectAll();
}

void MemberFinder::Choose()
{
    const auto member = list_->Current();
    if (!member) {
        if (search_->text().trimmed().isEmpty()) throw Error("请先选择会员信息！");
        Members(db_).MustBeUsable(search_->text()); // else it says why
        return;
    }
    // Dismissed first, because the form moves the focus when the panel closes; onChosen can then
    // put it where it should stay.
    Dismiss();
    onChosen(*member);
}

bool MemberFinder::eventFilter(QObject *watched, QEvent *event)
{
    if (watched != search_ || event->type() != QEvent::KeyPress) return false;
    switch (static_cast<QKeyEvent *>(event)->key()) {
    case Qt::Key_Return:
    case Qt::Key_Enter: RunCommand([this] { Choose(); }); return true;
    case Qt::Key_Up:
    // The arrows move through the list while the focus, and so the typing, stays in the search
    // box.
    case Qt::Key_Down: return QCoreApplication::sendEvent(&list_->View(), event);
    default: return false;
    }
}

} // namespace tapfront
