/*
 * Shows the member list with its filters and the commands on it. Buttons, menus and the
 * double-click run a command through Start, which checks the right first; commands on a member
 * then pass through OnMember, which reads him afresh. query_ holds what the list shows: Ask and
 * ShowState set it, while Load, ShowChanged and Follow repeat it. The first two of these read at
 * once, Follow reads through the poller and keeps the chosen member and the scroll position.
 */
#include "screens/members/tf_hygl.h"

#include "core/tdm.h"
#include "rules/chain/balance_age.h"
#include "rules/chain/member_exchange.h"
#include "rules/chain/member_updates.h"
#include "screens/download_button.h"
#include "screens/members/take_payment.h"
#include "screens/members/tf_hygl_gjcx.h"
#include "screens/members/tf_hygl_hygs.h"
#include "screens/members/tf_hygl_hyhk.h"
#include "screens/members/tf_hygl_hyzx.h"
#include "screens/members/tf_hygl_hyzz.h"
#include "screens/members/tf_khgl_add.h"
#include "screens/members/tf_m_inputmerber_new.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/forms/hourglass.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/popup_menu.h"
#include "ui/lists/grid.h"
#include "ui/lists/typed_search.h"
#include "ui/theme/theme.h"

#include <QScrollBar>
#include <QTableView>

namespace {

// The branch column comes last and only for variants that know branches, so the shared columns
// stay the same for other users of MemberColumns.
std::vector<Column> Columns(const MemberVariant &variant)
{
    std::vector<Column> columns = MemberColumns();
    if (variant.knowsBranch) columns.push_back({"分店名称", "m_fdmc"});
    return columns;
}

} // namespace

std::vector<Column> MemberColumns()
{
    return {
        {"会员卡号", "m_kh", PlainText{}, Footer::Count},
        {"会员姓名", "m_mc"},
        {"会员类型", "hyjb_mc"},
        {"性别", "m_xb"},
        {"移动电话", "m_yddh"},
        {"卡内余额", "m_knje", Amount{}, Footer::Sum},
        {"会员积分", "m_jf", Shortest{}},
        {"累计消费", "m_xfje", Amount{}, Footer::Sum},
        {"会员状态", "m_zt", Computed{[](const Row &row) { return memberStateNames.value(row.Int("m_zt")); }}},
        {"加入日期", "m_jrrq"},
        {"出生日期", "csrq"},
        {"营销人员", "m_yxyg"},
        {"有效期", "m_yxq"},
        {"固定电话", "m_gddh"},
        {"证件号码", "m_zjhm"},
        {"电子邮件", "m_dzyj"},
        {"联系地址", "m_lxdz"},
        {"备注", "m_bz"},
    };
}

void HideWhatFewFillIn(Grid &members)
{
    members.HideWhileEmpty({"m_yxq", "m_gddh", "m_zjhm", "m_dzyj", "m_lxdz", "m_bz", "m_fdmc"});
}

TF_hygl::TF_hygl(const MemberVariant &variant)
    : TFbaseform("会员管理"), variant_(variant), commands_(MakeCommands()), cardCommands_(MakeCardCommands()),
      members_(new Grid(Columns(variant), "m_bh")), poller_(DM())
{
    setObjectName("F_hygl");
    setWindowState(Qt::WindowMaximized);
    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(14, 10, 14, 8);
    all->setSpacing(10);
    all->addLayout(MakeButtons());
    all->addLayout(MakeFilters());
    all->addWidget(members_, 1);

    HideWhatFewFillIn(*members_);
    members_->SetEmptyText("没有符合条件的会员。单击“增加会员”登记新会员；挂失、注销等状态的会员在“更多查询”里。");
    members_->SearchedBy(*typed_);
    // Buttons, menus and this double-click keep references into commands_ and cardCommands_, so
    // neither vector may change once the constructor has run. MakeCommands includes a Change
    // command, which is why the result of the search is used untested.
    const Command &change = *std::ranges::find(commands_, MemberRight::Change, &Command::right);
    members_->OnDoubleClick([this, &change] { Start(change, change.caption); });
    OfferMenu(*members_, [this](PopupMenu &menu) {
        AddToMenu(menu, commands_);
        menu.addSeparator();
        AddToMenu(menu, cardCommands_);
    });
    // text_ exists only after MakeFilters, as do type_, age_ and typed_, which the first query
    // below needs.
    setFocusProxy(text_);
    Ask({.state = MemberState::Usable});
}

std::vector<TF_hygl::Command> TF_hygl::MakeCommands()
{
    const auto change = [this](const Row &member) { return TF_khgl_add(variant_, member.Text("m_bh")).Run(); };
    const auto remove = [this](const Row &member) -> std::optional<QString> {
        Enrolment enrolment(DM().db, variant_);
        // What is left on the card is put before the question, since deleting the member forfeits
        // it.
        const QString left = enrolment.LeftOnCard(member);
        const QString who = NamedMember(member.Text("m_kh"), member.Text("m_mc"));
        const QString warning = left.isEmpty() ? "" : "该会员的卡上还有" + left + "，删除后不能退还。<br>";
        if (ShowCautionBox(warning + "是否要删除" + who + "？") != BoxAnswer::Confirmed) return {};
        members_->GoOnAfter([&] {
            enrolment.Remove(member.Text("m_bh"), member.Amount("m_knje"));
            Load();
        });
        // The list has been loaded already, so no member is named and ShowChanged only refreshes
        // the types.
        return {};
    };
    const auto import = [this] {
        TF_M_InputMerber_New(variant_).exec();
        // Loaded whatever way the import dialog ended, because its result isn't looked at.
        Load();
    };
    return {
        {"增加会员", MemberRight::Add, [this] { ShowChanged(TF_khgl_add(variant_).Run()); }, "plus", "新增会员"},
        {"修改会员", MemberRight::Change, OnMember({}, change), "pencil"},
        {"删除会员", MemberRight::Remove, OnMember("删除", remove), "bin"},
        {"储值交费", MemberRight::TopUp, OnPayment(TakeTopUp), "member"},
        {"计次交费", MemberRight::Package, OnPayment(SellPackage), "dish"},
        {"导入", MemberRight::Import, import, "import"},
        {"导出", MemberRight::Export, [this] { ExportGridToXls(*members_, windowTitle()); }, "export"},
        {"打印", MemberRight::Print, [this] { printgrid(*members_, windowTitle()); }, "print"},
    };
}

// One card command for each dialog type, which must be built from variant and member and give a
// member number from Run. The word serves twice: in the caption and in the refusal for a system
// member.
template <class Dialog> TF_hygl::Command TF_hygl::CardCommand(const QString &word)
{
    return {"会员" + word, MemberRight::CardActions,
            OnMember(word, [this](const Row &member) { return Dialog(variant_, member).Run(); })};
}

std::vector<TF_hygl::Command> TF_hygl::MakeCardCommands()
{
    return {CardCommand<TF_hygl_hyhk>("换卡"), CardCommand<TF_hygl_hyzz>("转账"), CardCommand<TF_hygl_hygs>("挂失"),
            CardCommand<TF_hygl_hyzx>("注销")};
}

// The list may be old: a dialog starts from the member as he is now, and a refusal brings the list up to date.
std::function<void()> TF_hygl::OnMember(const QString &refused, std::function<std::optional<QString>(const Row &)> act)
{
    // An empty word in refused lets the command run on a system member too, as changing one does.
    return [this, refused, act = std::move(act)] {
        const auto listed = members_->ForCommand();
        if (!listed) return;
        // Thrown before the try block, because this refusal doesn't come from an old list and
        // needs no reload.
        if (!refused.isEmpty() && listed->Flag("m_xtnz")) throw Error("该会员为系统默认，不允许" + refused + "！");
        try {
            const Rows now = MemberRegister(DM().db).List({.member = listed->Text("m_bh")});
            // A member who has been deleted meanwhile ends in the catch below, so the reload also
            // takes him off the list.
            if (now.empty()) throw Error(memberIsGone);
            ShowChanged(act(now.front()));
        } catch (const Error &) {
            Load();
            throw;
        }
    };
}

// A payment changes one member, so only he is read again: all of them take a while.
std::function<void()> TF_hygl::OnPayment(TakePayment take)
{
    return OnMember("储值", [this, take](const Row &member) -> std::optional<QString> {
        // The dialog gives the number of who paid, and his row is replaced in place. If he can't
        // be found any more, the loop does nothing. The empty result keeps ShowChanged from
        // reading the whole list.
        if (const auto paid = take(variant_, member))
            for (const Row &now : MemberRegister(DM().db).List({.member = *paid})) members_->Replace(now);
        return {};
    });
}

void TF_hygl::Start(const Command &command, const QString &caption)
{
    // The right is asked for at each run, with the caption that the operator clicked.
    if (CheckRight(variant_.RightTo(command.right, caption))) command.run();
}

void TF_hygl::AddToMenu(PopupMenu &menu, const std::vector<Command> &commands)
{
    for (const Command &command : commands) {
        const QString caption = command.menuCaption.isEmpty() ? command.caption : command.menuCaption;
        // The command lives in a member vector and can be held by reference; the caption is local
        // and has to be copied.
        menu.Add(caption, [this, &command, caption] { Start(command, caption); });
    }
}

QBoxLayout *TF_hygl::MakeButtons()
{
    auto *bar = new QHBoxLayout;
    for (const Command &command : commands_) {
        QPushButton *button = AddButton(bar, command.caption, [this, &command] {
            text_->setFocus(); // for the next card
            Start(command, command.caption);
        });
        const bool isUsual = command.right == MemberRight::TopUp; // what one mostly comes for
        if (isUsual) button->setProperty("role", "next");
        button->setIcon(isUsual ? WhiteIcon(command.icon, button->iconSize()) : ThemeIcon(command.icon));
    }
    auto *more = new QPushButton(ThemeIcon("more"), "其它操作");
    more->setAutoDefault(false);
    OnClick(more, [this, more] {
        text_->setFocus();
        // The right is checked before the menu opens, and Start checks it again for the entry
        // chosen.
        if (CheckRight(variant_.RightTo(MemberRight::CardActions, more->text())))
            ShowMenuBelow(*more, [this](PopupMenu &menu) { AddToMenu(menu, cardCommands_); });
    });
    bar->addWidget(more);
    bar->addStretch();
    leave_ = AddCancelButton(bar, "退出");
    leave_->setIcon(ThemeIcon("leave"));
    return bar;
}

QBoxLayout *TF_hygl::MakeFilters()
{
    auto *bar = new QHBoxLayout;

    AddCaptioned(bar, "会员类型：", type_ = new ChoiceEdit({}));
    type_->setObjectName("ComboBox1");
    type_->setMinimumWidth(150);
    bar->addSpacing(8);
    AddCaptioned(bar, "查找会员：", text_ = new SearchEdit);
    typed_ = new TypedSearch(this, [this] { Search(); });
    typed_->ReadsFrom(*text_);
    text_->setPlaceholderText("卡号、姓名、简码或电话");
    text_->setFixedWidth(240);
    connect(type_, &QComboBox::currentIndexChanged, this, [this] { ShowErrorsOf([this] { Search(); }); });
    connect(text_, &QLineEdit::returnPressed, this, [this] { RunCommand([this] { Search(); }); });

    AddButton(bar, "查询", [this] { Search(); })->setIcon(ThemeIcon("search"));
    AddButton(bar, "高级查询", [this] {
        // The query replaces query_, so later reloads repeat the advanced search until another
        // filter is used.
        if (const auto query = TF_hygl_gjcx().Ask()) Ask(*query);
    });
    auto *more = new QPushButton("更多查询");
    more->setAutoDefault(false);
    OnClick(more, [this, more] {
        ShowMenuBelow(*more, [this](PopupMenu &menu) {
            menu.Add("显示所有会员", [this] { ShowState({}); });
            // The index is cast to the state, so the names have to stand in the order of the enum
            // values.
            for (int state = 0; state < memberStateNames.size(); ++state)
                menu.Add("显示" + memberStateNames[state] + "会员", [this, state] { ShowState(MemberState(state)); });
        });
    });
    bar->addWidget(more);
    bar->addWidget(age_ = new ShownText({}, "alarm"));
    bar->addStretch();
    const auto exchange = [](Database &db) -> QString {
        const QString done = "更新会员信息完成！", warning = SyncMembersWithHeadOffice(db);
        // A warning comes after the members were updated, so the error text says first that this
        // is done.
        if (!warning.isEmpty()) throw Error(done + warning);
        return done;
    };
    const auto show = [this] {
        MemberUpdates::TellAgain();
        Load();
    };
    if (variant_.knowsBranch) bar->addWidget(new DownloadButton(Right(), "更新会员信息", exchange, show));
    return bar;
}

void TF_hygl::LoadTypes()
{
    // Filling the box can change its index, which would start Search and through it LoadTypes
    // again.
    const QSignalBlocker quiet(type_);
    type_->SetOptions(WithFirst({"", "所有类型"}, OptionsOf(MemberRegister(DM().db).Types(), "hyjb_bh", "hyjb_mc")));
    // If the type chosen before is gone, the index is -1 and becomes 0, the entry for all types.
    type_->setCurrentIndex(std::max(0, type_->currentIndex()));
}

void TF_hygl::Search()
{
    // A typed text looks among usable members only; those in other states are reached through the
    // menu of further queries.
    if (!text_->Value().isEmpty())
        return Ask({.text = text_->Value(), .type = type_->Value(), .state = MemberState::Usable});
    // Noted before the reload, which may choose a row by itself.
    const auto chosen = members_->Current();
    ShowState(MemberState::Usable);
    if (!chosen) members_->GoTo({}); // an empty search looks for nobody, also after one that found nobody
}

// Whoever is chosen stays so: he may have been reported lost just now.
void TF_hygl::ShowState(std::optional<MemberState> state)
{
    query_ = {.text = text_->Value(), .type = type_->Value(), .state = state};
    Load();
    typed_->HasRun();
}

void TF_hygl::Ask(const MemberQuery &query)
{
    // Kept whole, because an advanced query can hold conditions that the two filter fields don't
    // show.
    query_ = query;
    const Hourglass busy;
    LoadTypes();
    members_->SetFound(Read(), query_.text);
    typed_->HasRun();
}

void TF_hygl::Load()
{
    const Hourglass busy;
    LoadTypes();
    members_->SetRows(Read());
}

// Someone who isn't in the list gets its length as his place, so Find puts him at the end.
TF_hygl::Kept TF_hygl::Keep(const QString &member) const
{
    const Rows &rows = members_->GetRows();
    const auto isHim = [&](const Row &row) { return row.Text("m_bh") == member; };
    return {member, std::ranges::find_if(rows, isHim) - rows.begin()};
}

// Works on its arguments alone, because Follow has it run on the poller's database with a copied
// query.
Rows TF_hygl::Find(Database &db, const MemberQuery &query, const Kept &kept)
{
    const MemberRegister members(db);
    Rows rows = members.List(query);
    const auto isHim = [&](const Row &row) { return row.Text("m_bh") == kept.member; };
    // The kept member stays on show although the query no longer matches him, as after reporting
    // his card lost. His old place is limited to the new length: place 5 in a list of 3 rows
    // becomes 3, the end. If he was deleted, nothing is inserted.
    if (!kept.member.isEmpty() && std::ranges::none_of(rows, isHim)) {
        const Rows him = members.List({.member = kept.member});
        rows.insert(rows.begin() + std::min(kept.place, std::ssize(rows)), him.begin(), him.end());
    }
    return rows;
}

Rows TF_hygl::Read(const Kept &kept)
{
    poller_.DropAnswer(); // it would be older
    ShowAge(BalanceAge(DM().db));
    return Find(DM().db, query_, kept);
}

void TF_hygl::ShowAge(const QString &age) { age_->setText(age.isEmpty() ? "" : "余额" + age); }

void TF_hygl::Follow()
{
    // Choice and query are noted now and travel by value, since the operator may go on working
    // before the answer comes. Only the returned function touches the widgets.
    const auto chosen = members_->Current();
    const Kept kept = chosen ? Keep(chosen->Text("m_bh")) : Kept();
    poller_.Ask([this, query = query_, kept](Database &db) -> Poller::Show {
        const QString age = BalanceAge(db);
        return [this, age, rows = Find(db, query, kept)] {
            ShowAge(age);
            QScrollBar &place = *members_->View().verticalScrollBar();
            // New rows can move the list, and this update comes unasked, so the operator gets his
            // scroll position back.
            const int before = place.value();
            members_->SetRows(rows);
            place.setValue(before);
        };
    });
}

void TF_hygl::ShowChanged(const std::optional<QString> &member)
{
    if (!member) return LoadTypes(); // a dialog that was cancelled may have added one
    const Hourglass busy;
    LoadTypes();
    // Keep looks for the member in the rows still shown, so it has to run before SetRows replaces
    // them. A newly added member who doesn't match the query is thus shown at the end, where GoTo
    // can find him.
    members_->SetRows(Read(Keep(*member)));
    members_->GoTo(*member);
}

void TF_hygl::showEvent(QShowEvent *event)
{
    // Leaving makes sense only for a window of its own, so the button is hidden when the form is
    // embedded in another.
    leave_->setVisible(isWindow());
    // A spontaneous event comes from the window system, such as restoring a minimized window, and
    // must not take the focus from where the operator left it.
    if (isWindow() && !event->spontaneous()) text_->setFocus();
    TFbaseform::showEvent(event);
}
