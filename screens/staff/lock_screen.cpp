/*
 * Covers the screen until the operator's password is typed. While the object lives, lock_ holds a
 * SingleInstance named after the operator, which LockWatch looks for in his other programs. A
 * click or key brings up the password panel; CheckPassword then accepts, refuses, or offers to end
 * the program if the operator has been stopped. The event filter and the window state handling
 * keep the operator from getting around the picture.
 */
#include "screens/staff/lock_screen.h"

#include "core/at_work.h"
#include "core/presence.h"
#include "rules/staff/login.h"
#include "screens/staff/lock_watch.h"
#include "ui/forms/boxes.h"
#include "ui/forms/password_edit.h"

#include <QGridLayout>
#include <QImageReader>
#include <QKeyEvent>
#include <QPainter>
#include <QScreen>

namespace {

const QString name = "TFlockscreen";

} // namespace

bool LockScreen::IsUp() { return IsFormOpen(name); }

LockScreen::LockScreen(const QString &notice) : TFbaseform("锁定屏幕"), lock_(LockWatch::LockOf(DM().login))
{
    // IsUp looks for an open form by this same name.
    setObjectName(name);
    auto *screen = new QGridLayout(this);
    screen->addWidget(notice_ = new ShownText(notice, "title"), 0, 0, Qt::AlignCenter);
    // Notice and panel share one grid cell; ShowPanel shows one and hides the other.
    screen->addWidget(panel_ = MakePanel(), 0, 0, Qt::AlignCenter);
    panel_->hide();
    setWindowFlag(Qt::FramelessWindowHint);
    setWindowState(Qt::WindowFullScreen);
    StartMovie();
    qApp->installEventFilter(this);
}

// Whatever its name says, the file is a picture or an animation. Without it the screen stays plain.
void LockScreen::StartMovie()
{
    movie_.setFileName(ProgramFolder() + "/Lcsl.dll");
    if (!movie_.isValid()) return;
    // Fills the whole screen and keeps the proportions: 800x600 on a 1920x1080 screen becomes
    // 1920x1440, and centred painting cuts 180 pixels off at the top and bottom.
    movie_.setScaledSize(
        QImageReader(movie_.fileName()).size().scaled(screen()->size(), Qt::KeepAspectRatioByExpanding));
    // No label shows the movie, so each new frame has to ask for a repaint.
    connect(&movie_, &QMovie::frameChanged, this, [this] { update(); });
    movie_.start();
}

QWidget *LockScreen::MakePanel()
{
    auto *panel = new QFrame;
    panel->setObjectName("pl_pass");
    panel->setProperty("role", "popup");
    // Otherwise a click on the panel would reach the lock screen's mousePressEvent, which would
    // hide the panel.
    panel->setAttribute(Qt::WA_NoMousePropagation);
    auto *content = new QVBoxLayout(panel);
    content->setContentsMargins(24, 20, 24, 24);
    content->setSpacing(14);
    content->addWidget(new ShownText("操作员：" + DM().login.OperatorName, "title"));

    auto *rows = new QGridLayout;
    QHBoxLayout *line = AddRow(rows, "登录密码：", password_ = new PasswordEdit);
    password_->setObjectName("ed_pass");
    AddMainButton(line, "解锁", [this] { CheckPassword(); })->setMinimumWidth(128);
    content->addLayout(rows);
    return panel;
}

void LockScreen::ShowPanel(bool isShown)
{
    panel_->setVisible(isShown);
    notice_->setHidden(isShown);
    // Cleared on showing and on hiding, so a half-typed password doesn't stay behind.
    password_->clear();
    if (isShown) password_->setFocus();
}

void LockScreen::CheckPassword()
{
    const LoginState &login = DM().login;
    if (login.OperatorRightsGroup == stoppedGroup) {
        // Nobody can unlock it any more, and others wait for the table that is open here.
        if (ShowLeaveBox(StoppedText(login) + "<br>是否退出程序，由其他操作员重新登录？") == BoxAnswer::Confirmed)
            std::_Exit(EXIT_SUCCESS);
        return;
    }
    if (Login(DM(), frontDeskModule).IsOwnPassword(password_->text())) accept();
    else Refuse();
}

void LockScreen::Refuse()
{
    ShowMessageBox("解锁失败！密码不正确！", "系统信息");
    password_->setFocus();
    // Selected, so that the next attempt replaces the wrong password.
    password_->selectAll();
}

bool LockScreen::event(QEvent *event)
{
    // Only changes from the window system count, not the ones made here, so restoring the full
    // screen doesn't trigger itself. The call is queued so that the current change is finished
    // first.
    if (event->type() == QEvent::WindowStateChange && event->spontaneous() && windowState() != Qt::WindowFullScreen)
        QMetaObject::invokeMethod(this, &QWidget::showFullScreen, Qt::QueuedConnection);
    return TFbaseform::event(event);
}

// No key that works everywhere in the program works here.
bool LockScreen::eventFilter(QObject *, QEvent *event)
{
    // Installed on the application, so it sees the keys of all its widgets. F1 and anything
    // pressed with Alt are swallowed; other keys pass.
    if (event->type() != QEvent::KeyPress) return false;
    const auto *press = static_cast<QKeyEvent *>(event);
    return press->key() == Qt::Key_F1 || (press->modifiers() & Qt::AltModifier);
}

void LockScreen::mousePressEvent(QMouseEvent *event)
{
    if (event->button() == Qt::LeftButton) ShowPanel(panel_->isHidden());
}

void LockScreen::keyPressEvent(QKeyEvent *event)
{
    // The key that brings up the panel is not typed into the password. Repeats of a held key that
    // get here are dropped.
    if (panel_->isHidden()) ShowPanel(true);
    else if (!event->isAutoRepeat()) TFbaseform::keyPressEvent(event);
}

void LockScreen::paintEvent(QPaintEvent *)
{
    // Without a valid movie the pixmap is null and nothing is drawn.
    const QPixmap frame = movie_.currentPixmap();
    QPainter(this).drawPixmap(rect().center() - frame.rect().center(), frame);
}
