/*
 * Builds the full-screen login dialog and decides when it may close. Two panels share one stack,
 * staff number with password or card number, and the shown one decides which check Enter() starts.
 * Both checks look the operator up through login_ and hand the outcome to Finish(), which closes
 * the dialog or refuses. A refusal leaves the dialog open with the rejected field focused, so that
 * the next try can follow at once. The occasion sets the title, the first staff number, whether
 * the operating point may change, and the kind of login reported to login_.
 */
#include "tapfront/shell/tflogin.h"

#include "core/presence.h"
#include "screens/front/operating_point_edit.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/shown_text.h"
#include "ui/touch/keypad.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QKeyEvent>
#include <QStackedWidget>

namespace tapfront {

namespace {

// Indexed with the Occasion value, so the order must follow that enum: Start is 0, Again 1,
// Handover 2.
const QStringList titles = {"用户登录", "操作员登录", "操作员交班登录"}; // by occasion
// These are places in panels_, given by the order in which the constructor adds the two panels.
constexpr int manualPanel = 0, cardPanel = 1;

QLineEdit *MakeField(const char *name, QLineEdit::EchoMode echo)
{
    auto *field = new QLineEdit;
    field->setObjectName(name);
    field->setEchoMode(echo);
    field->setProperty("role", "large");
    field->setMinimumWidth(280);
    return field;
}

// Selecting the whole text lets the next typed or swiped number replace the rejected one. It
// returns void so that callers can refuse and leave in one statement.
void Refuse(QLineEdit &field, const QString &why)
{
    ShowMessageBox(why);
    field.setFocus();
    field.selectAll();
}

} // namespace

tflogin::tflogin(Occasion occasion, const QString &takenOver)
    : TFbaseform(titles[occasion]), login_(DM(), frontDeskModule), occasion_(occasion)
{
    auto *box = new QGroupBox;
    auto *content = new QVBoxLayout(box);
    content->setContentsMargins(32, 20, 32, 24);
    content->setSpacing(20);
    auto *head = new QHBoxLayout;
    head->addWidget(new ShownText("餐饮触摸屏 · " + windowTitle(), "title"), 1);
    content->addLayout(head);
    if (!takenOver.isEmpty()) content->addWidget(new ShownText(takenOver, "footer"));
    content->addWidget(panels_ = new QStackedWidget);
    panels_->addWidget(MakeManualPanel());
    panels_->addWidget(MakeCardPanel());

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    switch_ = AddButton(buttons, "刷卡登录", [this] { SwitchPanel(); });
    // Without focus of its own, the button doesn't take the cursor from the entry field when
    // tapped; SwitchPanel() then places it.
    switch_->setFocusPolicy(Qt::NoFocus);
    buttons->addStretch();
    AddMainButton(buttons, "确定(F5)", [this] { Enter(); });
    AddCancelButton(buttons);
    content->addLayout(buttons);
    (new QGridLayout(this))->addWidget(box, 0, 0, Qt::AlignCenter);

    // Offers the last operator's number for a quick return; it is selected below, so somebody else
    // simply types over it.
    if (occasion == Again) number_->setText(DM().login.OperatorCode);
    number_->setFocus();
    number_->selectAll();
    setWindowState(Qt::WindowFullScreen);
}

QWidget *tflogin::MakeManualPanel()
{
    auto *rows = new QGridLayout;
    rows->setVerticalSpacing(14);
    AddRow(rows, "用户编号：", number_ = MakeField("edit2", QLineEdit::Normal));
    AddRow(rows, "登录密码：", password_ = MakeField("Edit1", QLineEdit::Password));
    AddRow(rows, "营业站点：", point_ = new OperatingPointEdit(login_));
    rows->setRowStretch(rows->rowCount(), 1);
    WalkWithKeys(number_);
    WalkWithKeys(password_);
    point_->setEnabled(occasion_ == Start); // the next operator stays at the same point
    // The operating point is the last field, so Enter there logs in; see eventFilter().
    point_->installEventFilter(this);

    auto *keys = new Keypad(Keypad::Calculator);
    // One keypad serves both fields and types into the one that has the focus.
    keys->FollowFocus({number_, password_});
    auto *panel = new QWidget;
    auto *sides = new QHBoxLayout(panel);
    sides->setContentsMargins(0, 0, 0, 0);
    sides->setSpacing(32);
    sides->addLayout(rows);
    sides->addWidget(keys);
    return panel;
}

QWidget *tflogin::MakeCardPanel()
{
    auto *panel = new QWidget;
    auto *rows = new QGridLayout(panel);
    rows->setContentsMargins(0, 0, 0, 0);
    AddRow(rows, "身份识别卡号：", card_ = MakeField("edit3", QLineEdit::Password)); // the number alone opens the till
    card_->setPlaceholderText("请刷卡");
    return panel;
}

bool tflogin::IsByCard() const { return panels_->currentIndex() == cardPanel; }

void tflogin::SwitchPanel()
{
    const bool toCard = !IsByCard();
    panels_->setCurrentIndex(toCard ? cardPanel : manualPanel);
    switch_->setText(toCard ? "手工登录" : "刷卡登录");
    (toCard ? card_ : number_)->setFocus(Qt::TabFocusReason);
}

void tflogin::Enter()
{
    if (IsByCard()) EnterByCard();
    else EnterByPassword();
}

// Handover leaves the switch and gets the final return, which also gives the function a result on
// its last path.
Login::Occasion tflogin::LoginOccasion() const
{
    switch (occasion_) {
    case Start: return Login::Occasion::Start;
    case Again: return Login::Occasion::Sibling; // nobody is logged in
    case Handover: break;
    }
    return Login::Occasion::ShiftChange;
}

void tflogin::EnterByPassword()
{
    if (number_->text().trimmed().isEmpty()) return Refuse(*number_, "请输入用户[编号（工号）]后，再登录！");
    const auto who = login_.ByCode(number_->text());
    const Login::Outcome outcome = login_.Enter(who, password_->text(), LoginOccasion());
    // This check must come before who is dereferenced: the code relies on login_.Enter() giving
    // WrongPassword for an unknown number too.
    if (outcome == Login::Outcome::WrongPassword) return Refuse(*password_, "登录失败！用户密码不正确！");
    Finish(*who, outcome);
}

void tflogin::EnterByCard()
{
    if (card_->text().trimmed().isEmpty()) return Refuse(*card_, "请输入用户[身份识别卡号]后，再登录！");
    const auto who = login_.ByCard(card_->text());
    if (!who) return Refuse(*card_, "登录失败！用户[身份识别卡号]不正确！");
    Finish(*who, login_.Admit(*who, LoginOccasion()));
}

// The shared end of both ways in. OnlineAlready is the one outcome refused here, so callers must
// have dealt with other failures before. The operating point is remembered just for a login that
// succeeds.
void tflogin::Finish(const Row &who, Login::Outcome outcome)
{
    if (outcome == Login::Outcome::OnlineAlready)
        return Refuse(IsByCard() ? *card_ : *number_, "登录失败！该用户已经登录系统！" + login_.WhereOnline(who));
    point_->Remember();
    accept();
}

bool tflogin::eventFilter(QObject *watched, QEvent *event)
{
    if (watched != point_ || !IsEnterPress(*event)) return TFbaseform::eventFilter(watched, event);
    RunCommand([this] { Enter(); });
    return true;
}

} // namespace tapfront
