/*
 * Lets the operator pick employees from a grid of cards, by tapping or by typing a number or name.
 * The choice is kept in chosen_ as indexes into employees_, in the order picked; both grids paint
 * from it, so a change to it has to be followed by LayoutChosen() while the dialog stays open. The
 * mode decides whether a pick adds to the choice or replaces it, and whether nobody is a possible
 * answer. Run() turns the indexes back into rows once the dialog is accepted.
 */
#include "tapfront/tables/tfpub_select.h"

#include "core/quantities.h"
#include "tapfront/tables/picture_card.h"
#include "ui/forms/boxes.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/shown_text.h"
#include "ui/lists/card_grid.h"
#include "ui/theme/palette.h"
#include "ui/touch/touch_button.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPainter>

namespace tapfront {

namespace {

// A cell is 3 larger than its card each way, which makes the gap between cards.
constexpr QSize card{102, 61}, cell{105, 64};
constexpr int columnWidth = 146;

// Any sex other than "男", also an empty one, is shown with the second sign.
void PaintEmployee(QPainter &painter, const QRect &place, const Row &employee, bool isChosen)
{
    PaintPictureCard(painter, place,
                     {.name = employee.Trimmed("ygxx_mc"),
                      .left = employee.Trimmed("ygxx_bh"),
                      .right = employee.Trimmed("ygxx_xb") == "男" ? "♂" : "♀",
                      .rightColour = Colour::Caption,
                      .isChosen = isChosen});
}

} // namespace

TFpub_select::TFpub_select(Mode mode, Rows employees, const QStringList &presetCodes)
    : TFbaseform("选择员工"), mode_(mode), employees_(std::move(employees))
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    page->addLayout(MakeTop());
    page->addLayout(MakeCards(), 1);
    page->addLayout(MakeButtons());
    resize(820, 600);

    // Cards are set after all three parts are made, because onPaged writes into pageText_, which
    // MakeButtons() creates.
    all_->SetCards(int(employees_.size()));
    // Preset codes that aren't in the list are dropped. Outside Several each match replaces the
    // one before, so the last one stays.
    for (const QString &code : presetCodes)
        for (int employee = 0; employee < int(employees_.size()); ++employee)
            if (SameCode(employees_[employee].Trimmed("ygxx_bh"), code.trimmed())) AddChosen(employee);
    search_->setFocus();
}

QLayout *TFpub_select::MakeTop()
{
    auto *row = new QHBoxLayout;
    row->setSpacing(8);
    row->addWidget(caption_ = new ShownText("查找员工："));
    row->addWidget(search_ = new QLineEdit);
    search_->setObjectName("Edit1");
    search_->setFixedWidth(220);
    row->addStretch();
    row->addWidget(toAll_ = new QCheckBox("更改单据上其它菜品下单员为当前员工"));
    toAll_->hide();
    return row;
}

QLayout *TFpub_select::MakeCards()
{
    all_ = new CardGrid({.card = card, .cell = cell, .countsEveryTap = true}, [this](QPainter &painter,
                                                                                     const QRect &place, int employee) {
        PaintEmployee(painter, place, employees_[employee], std::ranges::count(chosen_, employee) > 0);
    });
    all_->setObjectName("sb_Table");
    all_->setToolTip("点击进行选择");
    all_->emptyText = "还没有参与服务的员工。";
    // A second tap on a chosen card doesn't take it out again; that is done in the column or by
    // typing.
    all_->onTapped = [this](int employee) { AddChosen(employee); };
    all_->onPaged = [this] { pageText_->setText(all_->PageText()); };

    column_ = new CardGrid({.card = card}, [this](QPainter &painter, const QRect &place, int index) {
        // The index here is a place in chosen_, not in employees_: with chosen_ {4, 2}, card 1
        // shows employee 2.
        PaintEmployee(painter, place, employees_[chosen_[index]], true);
    });
    column_->setObjectName("sb_Select");
    column_->setToolTip("点击取消选择");
    column_->setFixedWidth(columnWidth);
    column_->onTapped = [this](int index) { RemoveChosen(chosen_[index]); };

    auto *sides = new QGridLayout;
    sides->setSpacing(8);
    sides->setRowStretch(1, 1);
    sides->addWidget(new ShownText("可选员工信息：", "caption"), 0, 0);
    sides->addWidget(all_, 1, 0);
    auto *heading = new ShownText("已选员工信息：", "caption");
    sides->addWidget(heading, 0, 1);
    sides->addWidget(column_, 1, 1);
    sides->setColumnStretch(0, 1);
    // The column is hidden, not left out, because LayoutChosen() sets its cards in every mode.
    if (mode_ == OneOrNobody) {
        heading->hide();
        column_->hide();
    }
    return sides;
}

QLayout *TFpub_select::MakeButtons()
{
    auto *row = new QHBoxLayout;
    row->setSpacing(8);
    row->addWidget(PageButton(
        "table_pageup", "上一页", [this] { all_->TurnPage(-1); }, Arrow::Back));
    row->addWidget(PageButton(
        "table_pagedown", "下一页", [this] { all_->TurnPage(1); }, Arrow::On));
    row->addWidget(pageText_ = new ShownText({}, "caption"), 1);
    // Accepts directly instead of through Confirm(), so that even in Several, where Confirm()
    // refuses an empty choice, the answer can be nobody.
    if (mode_ != One)
        AddButton(row, "不选择", [this] {
            chosen_.clear();
            accept();
        });
    AddMainButton(row, "确定(F5)", [this] { Confirm(); });
    AddCancelButton(row);
    return row;
}

// Turns the dialog to choosing for one dish: the dish name replaces the search caption, and the
// check box the search field.
void TFpub_select::AskForDish(const QString &dish)
{
    caption_->setText("菜品名称：" + dish);
    search_->hide();
    toAll_->show();
}

bool TFpub_select::AppliesToAll() const { return toAll_->isChecked(); }

void TFpub_select::AddChosen(int employee)
{
    // In the modes for one person a new pick takes the place of the old.
    if (mode_ != Several) chosen_.clear();
    if (std::ranges::count(chosen_, employee) == 0) chosen_.push_back(employee);
    LayoutChosen();
}

void TFpub_select::RemoveChosen(int employee)
{
    std::erase(chosen_, employee);
    LayoutChosen();
}

// The column needs its new number of cards; the large grid keeps its cards and is just repainted,
// as its highlights are read from chosen_.
void TFpub_select::LayoutChosen()
{
    column_->SetCards(int(chosen_.size()));
    all_->viewport()->update();
}

// A staff number or a name chooses him; with "-" in front it takes him out.
void TFpub_select::FindTyped()
{
    const QString typed = search_->text().trimmed();
    // Emptied whether or not somebody is found, ready for the next number.
    search_->clear();
    const bool removes = typed.startsWith('-');
    // "-12" looks for 12 and takes him out; "12" adds him. If several match, the first in the list
    // is used.
    const QString wanted = removes ? typed.mid(1) : typed;
    const auto found = std::ranges::find_if(employees_, [&](const Row &one) {
        return SameCode(one.Trimmed("ygxx_bh"), wanted) || SameCode(one.Trimmed("ygxx_mc"), wanted);
    });
    if (found == employees_.end()) return;
    const int employee = int(found - employees_.begin());
    if (removes) return RemoveChosen(employee);
    AddChosen(employee);
    all_->Choose(employee, true);
}

void TFpub_select::Confirm()
{
    // OneOrNobody has no column to show an empty choice, but it may be confirmed.
    if (chosen_.empty() && mode_ != OneOrNobody) return ShowMessageBox("请选择一个员工信息！");
    accept();
}

// Cancelling gives no value, while choosing nobody gives an empty list; callers must keep the two
// apart.
std::optional<Rows> TFpub_select::Run()
{
    if (exec() != Accepted) return {};
    Rows chosen;
    for (const int employee : chosen_) chosen.push_back(employees_[employee]);
    return chosen;
}

void TFpub_select::keyPressEvent(QKeyEvent *event)
{
    // Enter in the search field searches and isn't passed on to the base form. Control jumps back
    // to the field, unless AskForDish() has hidden it.
    if (IsEnter(event->key()) && search_->hasFocus()) FindTyped();
    else if (event->key() == Qt::Key_Control && search_->isVisible()) search_->setFocus();
    else TFbaseform::keyPressEvent(event);
}

} // namespace tapfront
