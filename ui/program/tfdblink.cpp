/*
 * Shows the stored connection settings in a dialog and lets the operator correct them until a
 * connection succeeds or he leaves. Fill puts the settings into shown_ and the fields; Entered
 * reads the fields back on top of shown_, which also lends the stored password. Connect checks
 * what was entered, tries it and saves it only after success, and Run hands the open connection to
 * the caller.
 */
#include "ui/program/tfdblink.h"

#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/enter_key.h"
#include "ui/forms/entry_fields.h"
#include "ui/program/program_start.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QRadioButton>
#include <QRegularExpressionValidator>

TFdblink::TFdblink(LoginWay way) : TFbaseform("配置服务器连接"), way_(way)
{
    SetBoxCaption(*this, "系统信息");
    server_ = new QLineEdit;
    server_->setObjectName("ComboBox1");
    server_->setMinimumWidth(173);
    server_->setToolTip("运行“数据库服务管理”的那台电脑的名称或IP地址");
    port_ = new CodeEdit;
    port_->setObjectName("Edit3");
    port_->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9]{0,5}"), port_));
    port_->setFixedWidth(80);
    asSystemUser_ = new QRadioButton("本机集成验证");
    asServerUser_ = new QRadioButton("数据库验证");
    user_ = new QLineEdit;
    user_->setObjectName("Edit2");
    password_ = new QLineEdit;
    password_->setObjectName("Edit1");
    password_->setEchoMode(QLineEdit::Password);
    password_->setMinimumWidth(260);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 20, 24, 20);
    page->setSpacing(14);
    auto *top = new QGridLayout;
    QHBoxLayout *address = AddRow(top, "数据库服务器：", server_);
    AddCaptioned(address, "端口号：", port_);
    page->addLayout(top);

    auto *group = new QGroupBox("数据库登录设置");
    auto *rows = new QGridLayout(group);
    if (way == LoginWay::AsSettingsSay) {
        auto *ways = new QHBoxLayout;
        ways->addWidget(asSystemUser_);
        ways->addWidget(asServerUser_);
        rows->addLayout(ways, 0, 0, 1, 2);
        AddRow(rows, "用户名称：", user_);
    } else {
        // Fill and Entered use these three in either way of logging in, so here they exist too,
        // hidden, and the dialog owns them.
        for (QWidget *settled : std::initializer_list<QWidget *>{asSystemUser_, asServerUser_, user_}) {
            settled->setParent(this);
            settled->hide();
        }
    }
    AddRow(rows, "登录密码：", password_);
    page->addWidget(group);

    QHBoxLayout *buttons = AddButtonRow(page);
    AddMainButton(buttons, "确定(F5)", [this] { Connect(); });
    AddCancelButton(buttons, "退出(Esc)");

    for (QLineEdit *field : {server_, port_, user_}) {
        field->installEventFilter(this);
        connect(field, &QLineEdit::textChanged, this, [this] { ShowWhetherPasswordIsKnown(); });
    }
    // Both start disabled to match the unchecked button, since toggled comes only with a change.
    // Fill must therefore run after these connections: its setChecked(true) is what enables them.
    for (QLineEdit *field : {user_, password_}) {
        field->setEnabled(false);
        connect(asServerUser_, &QRadioButton::toggled, field, &QWidget::setEnabled);
    }
    Fill();
    password_->setFocus();
}

// Watches the server, port and user fields. With the system user the password box is disabled and
// can't take the focus, so the radio button gets it.
bool TFdblink::eventFilter(QObject *watched, QEvent *event)
{
    if (!IsEnterPress(*event)) return TFbaseform::eventFilter(watched, event);
    if (asSystemUser_->isChecked()) asSystemUser_->setFocus();
    else password_->setFocus();
    return true;
}

void TFdblink::Fill()
{
    shown_ = ConnectionSettings::Read();
    // Where the way is settled, the login is by server user whatever the file says, and Entered
    // finds that again in the hidden button.
    if (way_ != LoginWay::AsSettingsSay) shown_.Load = ConnectionSettings::AsServerUser;
    if (!Settings(dataServerFile).Exists()) shown_.Server = "127.0.0.1";
    if (Settings(dataServerFile).Text(dataServerSection, "Port").trimmed().isEmpty()) {
        shown_.Port = GetSqlServerPort();
        shown_.ServerPass.clear(); // it was stored for the usual port
    }
    server_->setText(shown_.Server);
    port_->setText(shown_.Port);
    (shown_.Load == ConnectionSettings::AsServerUser ? asServerUser_ : asSystemUser_)->setChecked(true);
    user_->setText(shown_.ServerUser);
    password_->clear();
    ShowWhetherPasswordIsKnown();
}

void TFdblink::ShowWhetherPasswordIsKnown()
{
    // Entered falls back on the stored password only for its own server and port, so the hint
    // disappears as soon as either is changed and returns when it is restored.
    password_->setPlaceholderText(Entered().ServerPass.isEmpty() ? "" : "使用已保存的密码");
}

ConnectionSettings TFdblink::Entered() const
{
    ConnectionSettings entered = shown_;
    // A port behind the comma beats the port box: "kasse，1500" gives server "kasse" and port
    // "1500", whatever port_ holds. The full-width comma of a Chinese keyboard counts as well.
    const QString address = server_->text().replace("，", ","); // "host" or "host,port"
    entered.Server = address.section(',', 0, 0).trimmed();
    entered.Port = (address.contains(',') ? address.section(',', 1) : port_->text()).trimmed();
    entered.Load = asServerUser_->isChecked() ? ConnectionSettings::AsServerUser : ConnectionSettings::AsSystemUser;
    entered.ServerUser = user_->text().trimmed().isEmpty() ? "SA" : user_->text().trimmed();
    entered.ServerPass = password_->text().trimmed();
    // The stored password never stands in its box, and goes to no other server than its own.
    const bool isSameServer = entered.Server == shown_.Server && entered.Port == shown_.Port;
    if (entered.ServerPass.isEmpty() && isSameServer) entered.ServerPass = shown_.ServerPass;
    return entered;
}

void TFdblink::Connect()
{
    // The data server may have written the file meanwhile. What somebody typed here counts more.
    if (Entered() == shown_) Fill();
    const ConnectionSettings entered = Entered();
    if (entered.Server.isEmpty()) {
        ShowMessageBox("服务器名称不能为空！");
        return server_->setFocus();
    }
    // The validator of the port box lets 70000 through, and a port typed behind the server's name
    // passes no validator. toUShort gives 0 for both text and numbers above 65535, so one
    // comparison catches them. An empty port is allowed.
    if (!entered.Port.isEmpty() && entered.Port.toUShort() == 0) {
        ShowMessageBox("“" + entered.Port + "”不是有效的端口号！");
        return port_->setFocus();
    }
    // After a failure TryToConnect has already told the operator why, so the dialog just stays
    // open for another try. OutdatedProgram isn't caught here.
    connection_ = TryToConnect(entered, way_);
    if (!connection_) return;
    entered.Write();
    accept();
}

std::unique_ptr<Database> TFdblink::Run()
{
    exec();
    // Still null unless Connect succeeded; otherwise the caller now owns the connection and the
    // dialog keeps none.
    return std::move(connection_);
}
