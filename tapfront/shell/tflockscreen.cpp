#include "tapfront/shell/tflockscreen.h"

#include "core/presence.h"
#include "rules/staff/login.h"
#include "ui/forms/boxes.h"
#include "ui/forms/shown_text.h"
#include "ui/touch/keypad.h"

#include <QFrame>
#include <QGridLayout>

namespace tapfront {

TFlockscreen::TFlockscreen() : TFbaseform("锁定屏幕")
{
    setObjectName("TFlockscreen");
    auto *screen = new QGridLayout(this);
    screen->addWidget(notice_ = new ShownText("屏幕已锁定，轻触屏幕解锁", "title"), 0, 0, Qt::AlignCenter);
    screen->addWidget(panel_ = MakePanel(), 0, 0, Qt::AlignCenter);
    panel_->hide();
    setWindowState(Qt::WindowFullScreen);
}

QWidget *TFlockscreen::MakePanel()
{
    auto *panel = new QFrame;
    panel->setObjectName("pl_pass");
    panel->setProperty("role", "popup");
    panel->setAttribute(Qt::WA_NoMousePropagation);
    auto *content = new QVBoxLayout(panel);
    content->setContentsMargins(24, 20, 24, 24);
    content->setSpacing(14);
    content->addWidget(new ShownText("操作员：" + DM().login.OperatorName, "title"));

    auto *rows = new QGridLayout;
    QHBoxLayout *line = AddRow(rows, "登录密码：", password_ = new QLineEdit);
    password_->setObjectName("ed_pass");
    password_->setProperty("role", "large");
    password_->setEchoMode(QLineEdit::Password);
    AddMainButton(line, "解锁", [this] { CheckPassword(); });
    content->addLayout(rows);
    content->addWidget(new Keypad(Keypad::Letters, password_));
    return panel;
}

void TFlockscreen::mousePressEvent(QMouseEvent *)
{
    const bool asks = panel_->isHidden();
    panel_->setVisible(asks);
    notice_->setHidden(asks);
    password_->clear();
    if (asks) password_->setFocus();
}

void TFlockscreen::CheckPassword()
{
    if (Login(DM(), frontDeskModule).IsOwnPassword(password_->text())) return accept();
    ShowMessageBox("解锁失败！密码不正确！");
    password_->setFocus();
    password_->selectAll();
}

} // namespace tapfront
