/*
 * A modal dialog that searches members as the user types and returns the one chosen. Search fills
 * the grid, Choose copies the current row's code and name to chosen_ and accepts, and Run hands
 * chosen_ out. Cancelling returns no value, but the button for all members returns an empty
 * Option, so a caller can tell the two apart.
 */
#include "screens/front/accounts/member_filter_list.h"

#include "rules/members/members.h"
#include "ui/forms/commands.h"
#include "ui/lists/grid.h"
#include "ui/theme/theme.h"

#include <QKeyEvent>
#include <QTableView>

namespace {

constexpr int mostShown = 200; // the others are found by typing

} // namespace

MemberFilterList::MemberFilterList(Database &db)
    : TFbaseform("选择会员"), db_(db), search_(new SearchEdit({}, 50)),
      members_(new Grid({{"会员卡号", "m_kh"}, {"会员姓名", "m_mc"}, {"会员类型", "hyjb_mc"}}, "m_bh"))
{
    auto *rows = new QGridLayout;
    AddRow(rows, "查找会员：", search_);
    search_->setPlaceholderText("输入会员编号或者会员姓名、姓名简码查询");
    // Lets eventFilter see the keys before the search box does.
    search_->installEventFilter(this);
    ShareKeys(*search_, members_->View());
    connect(search_, &QLineEdit::textChanged, this, [this] { ShowErrorsOf([this] { Search(); }); });
    members_->SetEmptyText("没有符合条件的会员。");
    members_->OnKey(Qt::Key_Return, [this] { Choose(); });
    members_->OnDoubleClick([this] { Choose(); });

    auto *bar = new QHBoxLayout;
    // Accepts without touching chosen_, which is still empty here because Choose fills it only
    // just before it closes the dialog.
    AddButton(bar, "所有会员", [this] { accept(); });
    bar->addStretch();
    AddMainButton(bar, "确定(F5)", [this] { Choose(); });
    AddCancelButton(bar);

    auto *page = new QVBoxLayout(this);
    page->addLayout(rows);
    page->addWidget(members_, 1);
    page->addLayout(bar);
    resize(520, 480);
    search_->setFocus();
    // textChanged comes only with a change, so the first result has to be fetched by hand.
    Search();
}

std::optional<Option> MemberFilterList::Run() { return exec() == Accepted ? std::optional(chosen_) : std::nullopt; }

void MemberFilterList::Search()
{
    // Who may not pay with his card any more still has old bills, and may owe some.
    const MemberSearch everybody{.onlyUsable = false, .withWalkIn = true, .most = mostShown};
    members_->SetFound(Members(db_).Search(search_->Value(), everybody), search_->Value());
}

void MemberFilterList::Choose()
{
    const auto member = members_->Current();
    // With no current row, as after a search without a match, the dialog stays open.
    if (!member) return;
    chosen_ = {member->Trimmed("m_bh"), member->Trimmed("m_mc")};
    accept();
}

// Up and Down in the search box move through the result.
bool MemberFilterList::eventFilter(QObject *watched, QEvent *event)
{
    if (watched == search_ && event->type() == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent *>(event)->key();
        // The focus stays in the search box, so typing can go on after a move. The table's answer
        // is passed on: true ends the key's way, false lets the search box have it too.
        if (key == Qt::Key_Up || key == Qt::Key_Down) return QApplication::sendEvent(&members_->View(), event);
    }
    return TFbaseform::eventFilter(watched, event);
}
