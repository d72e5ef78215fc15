/*
 * Shows the state and the log of the engine in a window and turns its buttons into calls on
 * instance_. The constructor builds the page, hooks up ShowState and starts the engine; afterwards
 * a change of state comes back through onChange, and ShowState sets texts, buttons and icons from
 * it. Stopping and leaving both ask MayStop first. Leaving only ends the event loop: the engine
 * stops when the window and its Instance are destroyed.
 */
#include "dbwarden/service_window.h"

#include "core/auto_start.h"
#include "core/debug_log.h"
#include "core/error.h"
#include "core/instance_settings.h"
#include "core/presence.h"
#include "dbwarden/change_password.h"
#include "dbwarden/password_dialog.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/hourglass.h"
#include "ui/theme/theme.h"

#include <QRegularExpressionValidator>
#include <QScrollBar>

namespace {

const QString title = "数据库服务管理";

QString Describe(Instance::State state)
{
    switch (state) {
    case Instance::State::Creating: return "首次启动，正在创建数据库服务……";
    case Instance::State::Starting: return "正在启动数据库服务……";
    case Instance::State::Running: return "数据库服务正在运行";
    default: return "数据库服务已停止";
    }
}

} // namespace

TForm1::TForm1() : TrayWindow(title, [this] { N2Click(); })
{
    SetBoxCaption(*this, "系统信息");
    MakePage();
    // Needs the page, whose widgets ShowState fills, and must come before the start, which already
    // reports changes.
    instance_.onChange = [this] { ShowState(); };

    instance_.StartByItself();
    ShowState();

    // Filled in before connecting, so that reading the setting isn't taken for a click.
    CheckBox1->setChecked(InstanceIni::startsAtLogin.In(Settings(InstanceIni::file)));
    connect(CheckBox1, &QCheckBox::toggled, this, [this] { ShowErrorsOf([this] { CheckBox1Click(); }); });
    // Registers the start at login anew each time, but from the event loop, once the constructor
    // is done.
    if (CheckBox1->isChecked()) QTimer::singleShot(0, this, [this] { ShowErrorsOf([this] { CheckBox1Click(); }); });
}

void TForm1::MakePage()
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);

    state_ = new QLabel;
    state_->setProperty("role", "title");
    page->addWidget(state_);
    auto *purpose = new QLabel(
        "本程序为各台电脑保管营业数据，营业期间请不要退出。以下是数据库的运行记录（英文），供维护人员查看。");
    purpose->setProperty("role", "caption");
    page->addWidget(purpose);

    Memo1 = new QPlainTextEdit;
    Memo1->setObjectName("Memo1");
    Memo1->setReadOnly(true);
    // Tab passes by the log; a click still allows selecting and copying.
    Memo1->setFocusPolicy(Qt::ClickFocus);
    Memo1->setMinimumSize(620, 220);
    page->addWidget(Memo1, 1);

    cxCurrencyEdit1 = new CodeEdit;
    cxCurrencyEdit1->setObjectName("cxCurrencyEdit1");
    // Lets through more than digits, so EnteredPort still has to check.
    cxCurrencyEdit1->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9%'.]*"), this));
    cxCurrencyEdit1->setFixedWidth(90);
    CheckBox1 = new QCheckBox("开机时自动启动");
    CheckBox1->setObjectName("CheckBox1");

    auto *port = new QHBoxLayout;
    port->addWidget(new QLabel("端口号："));
    port->addWidget(cxCurrencyEdit1);
    port->addStretch();
    port->addWidget(CheckBox1);
    page->addLayout(port);

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(8);
    BitBtn1 = AddButton(buttons, "启动服务", [this] { BitBtn1Click(); });
    BitBtn1->setIcon(ThemeIcon("start"));
    BitBtn2 = AddButton(buttons, "停止服务", [this] { BitBtn2Click(); });
    BitBtn2->setIcon(ThemeIcon("stop"));
    buttons->addStretch();
    BitBtn3 = AddButton(buttons, "工具", [this] { BitBtn3Click(); });
    BitBtn4 = AddButton(buttons, "修改密码", [this] { BitBtn4Click(); });
    page->addLayout(buttons);
}

void TForm1::ShowState()
{
    const Instance::State state = instance_.GetState();
    const bool isStopped = state == Instance::State::Stopped, isRunning = state == Instance::State::Running;
    state_->setText(Describe(state));
    // A number that the user is typing survives changes of state; setText leaves the field
    // unmodified.
    if (!cxCurrencyEdit1->isModified()) cxCurrencyEdit1->setText(QString::number(instance_.Port()));
    BitBtn1->setEnabled(isStopped);
    BitBtn2->setEnabled(!isStopped);
    BitBtn3->setEnabled(isRunning);
    BitBtn4->setEnabled(isRunning);

    const QIcon icon = ThemeIcon("server");
    setWindowIcon(icon);
    tray_.setIcon(isStopped ? QIcon(icon.pixmap(32, QIcon::Disabled)) : icon);
    ShowLog(isStopped ? instance_.WhyStopped() : QString());
}

void TForm1::ShowLog(const QString &lastLine)
{
    // New text puts the view at the top, so it is moved to the newest lines.
    Memo1->setPlainText(instance_.Log() + lastLine);
    Memo1->verticalScrollBar()->setValue(Memo1->verticalScrollBar()->maximum());
}

void TForm1::Open()
{
    // The constructor has already tried to start: Stopped here means that it failed.
    if (instance_.GetState() != Instance::State::Stopped) return OpenInBackground();
    tray_.show();
    ShowWindow(); // somebody has to read why
}

void TForm1::Answer(const QStringList &laterStart)
{
    if (laterStart.contains(InstanceIni::tryAgain)) instance_.TryAgain();
    else ShowWindow();
}

int TForm1::EnteredPort() const
{
    bool isNumber = false;
    const QString text = cxCurrencyEdit1->text().trimmed();
    // toInt also refuses a number too large for an int; whether it is a port is for Start to
    // judge.
    const int port = text.toInt(&isNumber);
    if (text.isEmpty()) throw Error("端口号不能为空！");
    if (!isNumber) throw Error("“" + text + "”不是有效的端口号！");
    return port;
}

void TForm1::BitBtn1Click()
{
    cxCurrencyEdit1->setFocus();
    const int port = EnteredPort();
    // From here on ShowState may write the stored port into the field again. After a mistake in
    // EnteredPort the flag stays.
    cxCurrencyEdit1->setModified(false);
    // A refused port changes no state, so nobody else would show the message.
    if (!instance_.Start(port)) ShowLog(Instance::portTaken);
}

// Without the engine each till stands still, in the middle of its work.
bool TForm1::MayStop() const
{
    if (instance_.GetState() != Instance::State::Running) return true;
    QStringList operators;
    try {
        operators = AllPresences({.Server = instance_.SocketFolder(),
                                  .Port = QString::number(instance_.Port()),
                                  .Load = ConnectionSettings::AsSystemUser});
    } catch (const Error &error) { // an engine that doesn't answer may be stopped
        DebugLog(error.Text());
    }
    // With nobody at work, or no answer from the engine, the question is left out.
    return operators.isEmpty() ||
           ShowCautionBox("正在使用系统的操作员：" + operators.join("、") +
                          "。<br>停止服务后，他们的电脑都不能继续工作。确定要停止吗？") == BoxAnswer::Confirmed;
}

void TForm1::BitBtn2Click()
{
    if (!MayStop()) return;
    // Stop comes back only after the engine has saved and ended, which can take some seconds.
    const Hourglass busy;
    instance_.Stop();
}

void TForm1::BitBtn3Click()
{
    // psql needs the real port: 5432 where the window shows 1433.
    const QStringList psql{
        "-e", "psql", "-h",      instance_.SocketFolder(), "-p", QString::number(instance_.EnginePort()),
        "-U", "sa",   "postgres"};
    if (!QProcess::startDetached("x-terminal-emulator", psql)) throw Error("没有找到终端程序，无法打开查询工具！");
}

void TForm1::BitBtn4Click()
{
    TForm2(this, [this](const QString &oldPassword, const QString &newPassword) {
        ChangePassword(cxCurrencyEdit1->text(), instance_.SocketFolder(), oldPassword, newPassword);
    }).exec();
}

void TForm1::CheckBox1Click()
{
    Settings settings(InstanceIni::file);
    InstanceIni::startsAtLogin.Store(settings, CheckBox1->isChecked());
    SetAutoStart("dbwarden", title, CheckBox1->isChecked());
}

void TForm1::N2Click()
{
    // The first No ends it, before MayStop asks the engine who is at work.
    if (ShowLeaveBox("是否要退出服务管理程序？", "系统提示") == BoxAnswer::Confirmed && MayStop())
        qApp->exit(0); // the engine stops with this object
}
