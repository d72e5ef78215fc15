/*
 * Asks for operator, password and operating point, both at the start and when a shift is handed
 * over. Enter has login_ check the entries; on success the point is remembered and the dialog
 * accepted, otherwise Refuse shakes the window and returns to the password. The event filter leads
 * the keys from field to field and presses the main button once Enter has no further field to go
 * to.
 */
#include "frontdesk/tflogin.h"

#include "core/presence.h"
#include "screens/front/operating_point_edit.h"
#include "ui/forms/boxes.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/shake.h"
#include "ui/forms/shown_text.h"

#include <QAbstractItemView>
#include <QGridLayout>
#include <QKeyEvent>

tflogin::tflogin(Login::Occasion occasion, const QString &takenOver)
    : TFbaseform(occasion == Login::Occasion::Start ? "用户登录" : "操作员交班登录"), login_(DM(), frontDeskModule),
      occasion_(occasion)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(28, 24, 28, 24);
    page->setSpacing(14);
    page->addWidget(new ShownText("餐饮前台营业", "title"));
    if (!takenOver.isEmpty()) {
        auto *notice = new ShownText(takenOver, "footer");
        notice->setWordWrap(true);
        page->addWidget(notice);
    }

    operator_ = new ChoiceEdit({});
    operator_->setObjectName("ComboBox1");
    password_ = new QLineEdit;
    password_->setObjectName("Edit1");
    password_->setEchoMode(QLineEdit::Password);
    password_->setMinimumWidth(260);
    point_ = new OperatingPointEdit(login_);
    point_->setEnabled(occasion == Login::Occasion::Start); // the next operator stays at the same point
    auto *rows = new QGridLayout;
    AddRow(rows, "用户名称：", operator_);
    AddRow(rows, "登录密码：", password_);
    AddRow(rows, "营业站点：", point_);
    page->addLayout(rows);

    auto *buttons = new QHBoxLayout;
    buttons->addStretch();
    ok_ = AddMainButton(buttons, "确定(F5)", [this] { Enter(); });
    AddCancelButton(buttons);
    page->addLayout(buttons);

    for (QWidget *field : std::initializer_list<QWidget *>{operator_, password_, point_})
        field->installEventFilter(this);
    // The open list is a widget of its own, and the filter has to see it close.
    operator_->view()->installEventFilter(this);
    LoadOperators();
    password_->setFocus();
}

void tflogin::LoadOperators()
{
    const bool start = occasion_ == Login::Occasion::Start;
    operator_->SetOptions(OptionsOf(login_.Operators(start ? QString() : DM().login.OperatorName), "czy_bh", "czy_mc"));
    // Without any operators the index stays at -1, which Enter answers with a request to choose
    // one.
    operator_->setCurrentIndex(0);
}

void tflogin::Enter()
{
    if (operator_->currentIndex() < 0) {
        ShowMessageBox("请选择用户名！");
        operator_->setFocus();
        return;
    }
    const auto who = login_.ByName(operator_->currentText());
    // Both refusals return from here, so the point is remembered only after a successful login.
    switch (login_.Enter(who, password_->text(), occasion_)) {
    case Login::Outcome::WrongPassword: return Refuse("登录失败！密码不正确！");
    case Login::Outcome::OnlineAlready: return Refuse("该用户已经登录系统！" + login_.WhereOnline(*who));
    case Login::Outcome::Done: break;
    }
    point_->Remember();
    accept();
}

void tflogin::Refuse(const QString &text)
{
    // click() does nothing on a disabled button, so Enter can't start a second login during the
    // shaking. The rest waits for its end, and the focus comes last because the message box takes
    // it.
    ok_->setEnabled(false);
    Shake(*this, [this, text] {
        ok_->setEnabled(true);
        ShowMessageBox(text, "系统信息");
        password_->setFocus();
        password_->selectAll();
    });
}

bool tflogin::eventFilter(QObject *watched, QEvent *event)
{
    // Whoever has chosen his name from the list types his password next.
    if (watched == operator_->view() && event->type() == QEvent::Hide) password_->setFocus();
    // Keys in the open list are left to it, so that Enter there picks a name.
    if (watched == operator_->view() || event->type() != QEvent::KeyPress)
        return TFbaseform::eventFilter(watched, event);
    const int key = static_cast<QKeyEvent *>(event)->key();
    const bool enter = IsEnter(key);
    QWidget *next = nullptr;
    // Down leaves the operator field instead of changing the name. Enter leads on from this field
    // only; in the password or the point no next field is set, and it presses the button.
    if (watched == operator_ && (enter || key == Qt::Key_Down)) next = password_;
    if (watched == password_ && key == Qt::Key_Up) next = operator_;
    if (watched == password_ && key == Qt::Key_Down) next = point_;
    if (watched == point_ && key == Qt::Key_Up) next = password_;
    if (next) {
        next->setFocus();
        // Moving the focus in code doesn't select the text; selected, an old password is replaced
        // by the first key.
        if (next == password_) password_->selectAll();
    } else if (enter) {
        ok_->click();
    }
    // Keys used here stop here, otherwise the field or the dialog would act on them as well.
    return next || enter || TFbaseform::eventFilter(watched, event);
}
