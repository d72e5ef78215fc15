/*
 * Finds a member by typed text or a card read, shows the member's details, and offers the package
 * items that can pay for lines of this bill. A changed search text refills members_, and choosing
 * a row runs ShowMember, which refills the facts, the photo and items_. Confirm checks the ticked
 * items and the member's password before it accepts; Run then returns the member's code with
 * items_ as edited. The two lists are built on members_ and items_, so refilling either vector has
 * to be followed by ShowItems.
 */
#include "frontdesk/settlement/tfsettlement_selectmember.h"

#include "frontdesk/settlement/read_member_card.h"
#include "frontdesk/settlement/tfsettlement_member_pass.h"
#include "ui/boxes.h"
#include "ui/commands.h"
#include "ui/entry_fields.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QKeyEvent>
#include <QPushButton>

namespace {

constexpr QSize photoSize{120, 150};

struct Fact {
    const char *caption;
    std::function<QString(const Row &member)> text;
};

const std::vector<Fact> &Facts()
{
    // Each call makes a function that reads one column. It keeps just the pointer to the column
    // name, so the names must be literals, which live as long as the static list.
    const auto text = [](const char *column) { return [=](const Row &member) { return member.Text(column).trimmed(); }; };
    const auto amount = [](const char *column) { return [=](const Row &member) { return member.Amount(column).Shortest(); }; };
    static const std::vector<Fact> facts = {
        {"会员卡号：", text("m_kh")},     {"会员名称：", text("m_mc")},     {"会员类型：", text("hyjb_mc")},
        {"会员性别：", text("m_xb")},     {"会员状态：", text("hyztmc")},   {"会员积分：", amount("m_jf")},
        {"卡内余额：", amount("m_knje")}, {"累计消费：", amount("m_xfje")}, {"加入日期：", text("m_jrrq")},
    };
    return facts;
}

std::vector<ItemColumn<Row>> MemberColumns()
{
    using Column = ItemColumn<Row>;
    return {
        {"会员卡号", Column::Text, [](const Row &member) { return member.Text("m_kh"); }},
        {"会员名称", Column::Wide, [](const Row &member) { return member.Text("m_mc"); }},
        {"会员类型", Column::Text, [](const Row &member) { return member.Text("hyjb_mc"); }},
        {"性别", Column::Text, [](const Row &member) { return member.Text("m_xb"); }},
    };
}

// The two editable columns write straight into the caller's vector, so it must outlive the list.
// Any text in the tick column counts as ticked. Where Parse finds no amount in what was typed, the
// former dckc stays.
std::vector<ItemColumn<CardItem>> ItemColumns(std::vector<CardItem> &items)
{
    using Column = ItemColumn<CardItem>;
    return {
        {"选择", Column::Tick, [](const CardItem &item) { return item.isselect ? "1" : ""; },
         [&](size_t row, const QString &typed) { items[row].isselect = !typed.isEmpty(); }},
        {"项目名称", Column::Wide, [](const CardItem &item) { return item.card.cpmc; }},
        {"类型", Column::Text, [](const CardItem &item) { return item.card.isTime ? "计时" : "计次"; }},
        {"可用次/分钟", Column::Number, [](const CardItem &item) { return item.card.isUnlimited ? "不限" : item.card.kysl.Shortest(); }},
        {"本单消费次/分钟", Column::Number, [](const CardItem &item) { return item.bcxfsl.Shortest(); }},
        {"本单扣除次/分钟", Column::Number, [](const CardItem &item) { return item.dckc.Shortest(); },
         [&](size_t row, const QString &typed) { items[row].dckc = Money::Parse(typed).value_or(items[row].dckc); }},
    };
}

} // namespace

// lines_ is a reference, so the caller's lines must outlive the dialog. MakeSearch already
// connects the text to FindMembers, which uses list_; the search text must therefore not be set
// before the list is made.
TFsettlement_selectmember::TFsettlement_selectmember(tdm &dm, MemberPurpose purpose, const std::vector<SettlementLine> &lines)
    : TFbaseform(purpose == MemberPurpose::Payment ? "选择会员卡信息" : "选择会员卡信息(挂账)"), dm_(dm), purpose_(purpose), lines_(lines),
      onlyByCard_(dm.printer.Flag("five", "usekeyboard"))
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    page->addLayout(MakeSearch());
    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    sides->addWidget(list_ = new ItemList<Row>(members_, MemberColumns()), 1);
    sides->addWidget(MakeMember());
    page->addLayout(sides, 1);
    page->addWidget(MakeItems());
    list_->SetEmptyText(onlyByCard_ ? "请刷会员卡" : "没有找到可用的会员");
    list_->onChosen = [this] { ShowErrorsOf([this] { ShowMember(); }); };
    list_->onEnter = [this] { GoOn(); };

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    buttons->addStretch();
    ok_ = AddMainButton(buttons, "确定(F5)", [this] { Confirm(); });
    AddCancelButton(buttons);
    page->addLayout(buttons);
    resize(860, 480);
}

QLayout *TFsettlement_selectmember::MakeSearch()
{
    auto *top = new QGridLayout;
    QHBoxLayout *line = AddRow(top, "查找会员：", search_ = new QLineEdit);
    search_->setPlaceholderText(onlyByCard_ ? "系统设置为只能刷卡" : "输入会员编号或者会员姓名、姓名简码查询");
    // Read-only stops typing, but ReadCard can still put the number in with setText.
    search_->setReadOnly(onlyByCard_);
    search_->installEventFilter(this);
    connect(search_, &QLineEdit::textChanged, this, [this] { ShowErrorsOf([this] { FindMembers(); }); });
    read_ = AddButton(line, "读IC卡 F4", [this] { ReadCard(); });
    // A click on the button leaves the cursor in the search box.
    read_->setFocusPolicy(Qt::NoFocus);
    PressWith(Qt::Key_F4, read_);
    return top;
}

QWidget *TFsettlement_selectmember::MakeMember()
{
    auto *box = new QGroupBox("会员信息");
    auto *sides = new QHBoxLayout(box);
    sides->setSpacing(14);
    auto *rows = new QGridLayout;
    rows->setVerticalSpacing(4);
    // One label for each fact, in the order of Facts(); ShowMember pairs the two by index.
    for (const Fact &fact : Facts()) {
        facts_.push_back(new ShownText);
        AddRow(rows, fact.caption, facts_.back());
    }
    rows->setColumnMinimumWidth(1, 120);
    sides->addLayout(rows);
    sides->addWidget(photo_ = new QLabel, 0, Qt::AlignTop);
    photo_->setFixedSize(photoSize);
    return box;
}

QWidget *TFsettlement_selectmember::MakeItems()
{
    itemBox_ = new QGroupBox("本次消费可用计次、计时项目：");
    auto *page = new QVBoxLayout(itemBox_);
    page->addWidget(itemList_ = new ItemList<CardItem>(items_, ItemColumns(items_)));
    itemList_->setToolTip("单击鼠标左键可对项目进行选择。");
    itemList_->setFixedHeight(140);
    itemBox_->hide();
    return itemBox_;
}

// The pointer leads into members_ and is stale as soon as a search or a card read refills that
// vector.
const Row *TFsettlement_selectmember::Member() const { return list_->Chosen() >= 0 ? &members_[size_t(list_->Chosen())] : nullptr; }

// A whole card number goes before others that contain it.
void TFsettlement_selectmember::FindMembers()
{
    members_ = Members(dm_.db).Search(search_->text());
    list_->ShowItems();
    // Compared trimmed and without regard to case: of the hits 1123 and 123, a typed "123 " picks
    // the second, row 1. Without an exact hit the first row is chosen.
    const auto same = std::ranges::find_if(
        members_, [this](const Row &one) { return one.Text("m_kh").compare(search_->text().trimmed(), Qt::CaseInsensitive) == 0; });
    if (!members_.empty()) list_->Choose(same == members_.end() ? 0 : int(same - members_.begin()));
}

void TFsettlement_selectmember::ShowMember()
{
    const Row *member = Member();
    // Without a member all the facts are blanked, so nothing of the one shown before remains.
    for (size_t i = 0; i < facts_.size(); ++i) facts_[i]->setText(member ? Facts()[i].text(*member) : QString());
    items_.clear();
    QPixmap photo;
    if (member) {
        const QString code = member->Text("m_bh");
        photo.loadFromData(Members(dm_.db).Photo(code));
        // For any other purpose items_ stays empty: the box is hidden and Confirm finds no item to
        // check.
        if (purpose_ == MemberPurpose::Payment) items_ = CardItems(Packages(dm_.db).Usable(code), lines_);
    }
    // A null pixmap is passed on unscaled and clears the former photo. Others keep their
    // proportions: 600 by 600 becomes 120 by 120 within the 120 by 150 label.
    photo_->setPixmap(photo.isNull() ? photo : photo.scaled(photoSize, Qt::KeepAspectRatio, Qt::SmoothTransformation));
    itemList_->ShowItems();
    itemBox_->setVisible(!items_.empty());
}

// While the reader works, only this dialog's own way out is open.
void TFsettlement_selectmember::ReadCard()
{
    if (!dm_.printer.Flag("four", "usereader")) return ShowMessageBox("前台设置中未启用IC卡读卡功能。<br>请先进行设置后再使用！");
    read_->setEnabled(false);
    ok_->setEnabled(false);
    ReadMemberCardNo(dm_, this, [this](const std::optional<QString> &number) {
        // Both buttons come back before the number is looked at, so a read that ends without one
        // doesn't leave them disabled.
        read_->setEnabled(true);
        ok_->setEnabled(true);
        if (!number) return;
        // The new text runs FindMembers, which may list several hits. The lookup by card has to
        // follow it, so that its single row, or none, replaces them.
        search_->setText(*number);
        const auto member = Members(dm_.db).ByCard(*number);
        members_ = member ? Rows{*member} : Rows();
        list_->ShowItems();
        GoOn();
    });
}

void TFsettlement_selectmember::GoOn()
{
    // With nobody chosen the text is selected, so the next key typed replaces it.
    if (!Member()) return search_->selectAll();
    if (items_.empty()) ok_->setFocus();
    else itemList_->setFocus();
}

void TFsettlement_selectmember::Confirm()
{
    const Row *member = Member();
    if (!member) return ShowMessageBox("请先选择会员信息！");
    // Items that aren't ticked can't hold up the payment. The first ticked one with a reason
    // against it stops here, and the focus goes to the list where it can be changed.
    for (const CardItem &item : items_)
        if (const QString refusal = item.isselect ? item.WhyNot() : QString(); !refusal.isEmpty()) {
            ShowMessageBox(refusal);
            return itemList_->setFocus();
        }
    const QString code = member->Text("m_bh").trimmed();
    const auto fits = [&](const QString &typed) { return Members(dm_.db).PasswordIs(code, typed); };
    // The password is asked for only where the member has one. If that dialog doesn't succeed,
    // this one stays open with its choice intact.
    if (!member->Flag("has_password") || tfsettlement_member_pass(member->Text("m_kh"), member->Text("m_mc"), fits).Run()) accept();
}

std::optional<MemberChoice> TFsettlement_selectmember::Run()
{
    // Where only cards count, the list isn't filled before one has been read.
    if (!onlyByCard_) FindMembers();
    search_->setFocus();
    if (exec() != Accepted) return {};
    // Member() can't be null here, as Confirm accepts only with a chosen row. The items include
    // those not ticked, so the receiver has to look at isselect.
    return MemberChoice{Member()->Text("m_bh").trimmed(), items_};
}

// Moves through the member list while the cursor stays in the search box. The keys handled here
// return true, so that neither the box nor the dialog acts on them again; others go on to the box.
bool TFsettlement_selectmember::eventFilter(QObject *watched, QEvent *event)
{
    if (watched != search_ || event->type() != QEvent::KeyPress) return TFbaseform::eventFilter(watched, event);
    switch (static_cast<QKeyEvent *>(event)->key()) {
    case Qt::Key_Return:
    case Qt::Key_Enter: return GoOn(), true;
    // Stops at the last row: with three members and row 2 chosen, min(3, 2) stays at 2.
    case Qt::Key_Down: return list_->Choose(std::min(list_->Chosen() + 1, int(members_.size()) - 1)), true;
    case Qt::Key_Up: return list_->Choose(std::max(list_->Chosen() - 1, 0)), true;
    default: return false;
    }
}
