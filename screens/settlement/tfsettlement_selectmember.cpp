/*
 * Finds a member by typing or by card and gives his code, together with the card items that are to
 * pay when the purpose is payment. Choosing a row in the list makes ShowMember load his details
 * and items. GoOn leads the cashier from the search to the items or to the button, and Confirm
 * checks the choice, the items and the password, in that order, before it accepts. Database and
 * lines are held by reference and have to outlive the dialog.
 */
#include "screens/settlement/tfsettlement_selectmember.h"

#include "core/station_settings.h"
#include "rules/members/members.h"
#include "screens/members/member_panel.h"
#include "screens/members/read_member_card.h"
#include "screens/members/tfsettlement_member_pass.h"
#include "screens/settlement/card_item_list.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/reader_keys.h"
#include "ui/lists/grid.h"
#include "ui/theme/theme.h"
#include "ui/touch/keypad.h"
#include "ui/touch/touch_screen.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPushButton>
#include <QScreen>

namespace {

constexpr int mostWhileTyping = 100; // the next key narrows them anyway

} // namespace

TFsettlement_selectmember::TFsettlement_selectmember(tdm &dm, MemberPurpose purpose,
                                                     const std::vector<SettlementLine> &lines)
    : ChoiceDialog(purpose == MemberPurpose::Payment ? "选择会员卡信息" : "选择会员卡信息(挂账)"), dm_(dm),
      purpose_(purpose), lines_(lines), onlyByCard_(PrinterIni::findsMembersOnlyByCard.In(dm.printer))
{
    // MakeSearch has to come first: it creates search_, which the keypad and ShareKeys use below.
    Page().addLayout(MakeSearch());
    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    sides->addWidget(
        list_ = new Grid({{"会员卡号", "m_kh"}, {"会员名称", "m_mc"}, {"会员类型", "hyjb_mc"}, {"性别", "m_xb"}},
                         "m_kh"),
        1);
    sides->addWidget(member_ = new MemberPanel);
    if (IsTouchScreen() && !onlyByCard_) sides->addWidget(new Keypad(Keypad::Calculator, search_), 0, Qt::AlignTop);
    Page().addLayout(sides, 1);
    Page().addWidget(items_ = new CardItemList);

    ok_ = AddLastButtons([this] { Confirm(); });
    resize(IsTouchScreen() ? QSize(1240, 640) : QSize(880, 500));

    const QString howToSearch = IsTouchScreen() ? "请输入会员卡号" : "请输入会员信息，或按回车键显示全部会员";
    ShareKeys(*search_, list_->View());
    list_->SetEmptyText(onlyByCard_ ? "请刷会员卡" : howToSearch);
    list_->OnChosen([this] { ShowErrorsOf([this] { ShowMember(); }); });
    list_->OnKey(Qt::Key_Return, [this] { GoOn(); });
    list_->OnDoubleClick([this] { Confirm(); });
    SetReaderHint(*this, onlyByCard_ ? "请按“读IC卡 F4”。" : "要换一张卡，请先点一下“查找会员”，再刷卡。");
    search_->setFocus(); // nobody is chosen before he was looked for
}

QLayout *TFsettlement_selectmember::MakeSearch()
{
    auto *top = new QGridLayout;
    QHBoxLayout *line = AddRow(top, "查找会员：", search_ = new QLineEdit);
    search_->setPlaceholderText(onlyByCard_ ? "系统设置为只能刷卡" : "输入会员编号或者会员姓名、姓名简码查询");
    search_->setReadOnly(onlyByCard_);
    search_->installEventFilter(this);
    // textEdited comes only from typing, not from setText, so the number that ReadCard puts into
    // the box doesn't start a search.
    connect(search_, &QLineEdit::textEdited, this, [this] { ShowErrorsOf([this] { FindMembers(); }); });
    read_ = AddButton(line, "读IC卡 F4", [this] { ReadCard(); });
    read_->setFocusPolicy(Qt::NoFocus);
    PressWith(Qt::Key_F4, read_);
    return top;
}

void TFsettlement_selectmember::FindMembers()
{
    list_->SetEmptyText("没有找到可用的会员");
    const QString typed = search_->text().trimmed();
    // An empty box lists the members without the limit used while typing, and chooses none of
    // them.
    if (typed.isEmpty()) return list_->SetUnchosen(Members(dm_.db).Search(typed)); // it isn't simply the first one
    list_->SetFound(Members(dm_.db).Search(typed, {.most = mostWhileTyping}), {});
    list_->ChooseWhole(typed, {"m_kh"}); // before names, and both before others that contain the text
    list_->ChooseWhole(typed, {"m_kh", "m_mc", "m_mcjm"});
}

void TFsettlement_selectmember::ShowMember()
{
    const auto member = list_->Current();
    const QString code = member ? member->Text("m_bh") : QString();
    member_->ShowMember(member, member ? Members(dm_.db).Photo(code) : QByteArray());
    // Card items are offered only for a payment. For a charge, or when nobody is chosen, the list
    // is emptied, so items of the member chosen before can't remain.
    const bool mayUseCards = member && purpose_ == MemberPurpose::Payment;
    items_->SetItems(mayUseCards ? CardItems(Packages(dm_.db).Usable(code), lines_) : std::vector<CardItem>());
}

// The reader takes its time. Until it answers one can only leave, or go on searching.
void TFsettlement_selectmember::ReadCard()
{
    if (!HasCardReader(dm_)) return;
    const auto wait = [this](bool isReading) {
        // Confirming is blocked too, or the member chosen before could be accepted while a new
        // card is being read.
        for (QPushButton *button : {read_, ok_}) button->setDisabled(isReading);
    };
    wait(true);
    ReadMemberCardNo(dm_, this, [=, this](const std::optional<QString> &number) {
        wait(false);
        // No number means that no card was read, and the earlier search and choice stay.
        if (!number) return;
        search_->setText(*number);
        // Emptied first because MustBeUsable throws for a card that can't be used. The former
        // member is then no longer chosen and the list shows the text for nobody found.
        list_->SetRows({});
        list_->SetEmptyText("没有找到可用的会员");
        list_->SetRows({Members(dm_.db).MustBeUsable(*number)});
        GoOn();
    });
}

void TFsettlement_selectmember::GoOn()
{
    // The first Enter in an empty box lists the members, which stations that find them only by
    // card don't do. With nobody chosen otherwise it says why, and with a member it goes on to his
    // items, or to the button if he has none.
    if (!list_->Current() && search_->text().isEmpty() && !onlyByCard_) FindMembers();
    else if (!list_->Current()) SayWhyNobody();
    else if (items_->Items().empty()) ok_->setFocus();
    else items_->setFocus();
}

// His card may have expired, or be reported as lost.
void TFsettlement_selectmember::SayWhyNobody()
{
    search_->setFocus();
    search_->selectAll();
    if (search_->text().isEmpty()) throw Error("请先选择会员信息！");
    // Called for its error, which tells why this number can't be used. If it throws nothing, the
    // cashier is simply back in the search box with the text selected.
    Members(dm_.db).MustBeUsable(search_->text());
}

void TFsettlement_selectmember::Confirm()
{
    ok_->setFocus(); // a cell hands over what was typed when one goes elsewhere
    const auto member = list_->Current();
    if (!member) return SayWhyNobody();
    // Items are checked before the password, so the member isn't asked for it while something
    // still has to be corrected.
    if (const QString refusal = items_->WhyNot(); !refusal.isEmpty()) {
        ShowMessageBox(refusal);
        return items_->setFocus();
    }
    const auto fits = [&](const QString &typed) { return Members(dm_.db).PasswordIs(member->Text("m_bh"), typed); };
    // Members without a password are accepted at once. For the others Run() gives nothing if the
    // question is cancelled, and this dialog stays open.
    if (!member->Flag("has_password") ||
        tfsettlement_member_pass(member->Text("m_kh"), member->Text("m_mc"), fits).Run())
        accept();
}

std::optional<MemberChoice> TFsettlement_selectmember::Run()
{
    if (exec() != Accepted) return {};
    return MemberChoice{list_->Current()->Trimmed("m_bh"), items_->Items()};
}

// It grows downwards when the member has cards that this bill can use.
void TFsettlement_selectmember::resizeEvent(QResizeEvent *event)
{
    ChoiceDialog::resizeEvent(event);
    const int room = screen()->availableGeometry().bottom() - frameGeometry().bottom();
    // room is negative by as much as the window reaches below the screen: with the screen ending
    // at 1040 and the frame at 1080 it is -40, and the window moves up by 40.
    if (isVisible() && room < 0) move(x(), y() + room);
}

bool TFsettlement_selectmember::eventFilter(QObject *watched, QEvent *event)
{
    if (watched != search_ || event->type() != QEvent::KeyPress) return ChoiceDialog::eventFilter(watched, event);
    switch (static_cast<QKeyEvent *>(event)->key()) {
    case Qt::Key_Return:
    // GoOn may throw, hence ShowErrorsOf. Returning true keeps the key from the dialog, where
    // Enter could press a default button.
    case Qt::Key_Enter: ShowErrorsOf([this] { GoOn(); }); return true;
    case Qt::Key_Up:
    // The arrows go to the list, so one can move through the members found without leaving the
    // search box.
    case Qt::Key_Down: return QCoreApplication::sendEvent(list_->focusProxy(), event);
    default: return false;
    }
}
