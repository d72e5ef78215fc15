#include "ui/program/tfdblink.h"

#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/program/program_start.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QKeyEvent>
#include <QRadioButton>

TFdblink::TFdblink(LoginWay way) : TFbaseform("配置服务器连接"), way_(way)
{
    SetBoxCaption(*this, "系统信息");
    server_ = new QLineEdit;
    server_->setObjectName("ComboBox1");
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
    AddRow(top, "数据库服务器：", server_);
    page->addLayout(top);

    auto *group = new QGroupBox("数据库登录设置");
    auto *rows = new QGridLayout(group);
    auto *ways = new QHBoxLayout;
    ways->addWidget(asSystemUser_);
    ways->addWidget(asServerUser_);
    rows->addLayout(ways, 0, 0, 1, 2);
    AddRow(rows, "用户名称：", user_);
    AddRow(rows, "登录密码：", password_);
    page->addWidget(group);

    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    buttons->addStretch();
    AddMainButton(buttons, "确定(F5)", [this] { Connect(); });
    AddCancelButton(buttons, "退出(Esc)");
    page->addLayout(buttons);

    server_->installEventFilter(this);
    user_->installEventFilter(this);
    for (QLineEdit *field : {user_, password_}) {
        field->setEnabled(false);
        connect(asServerUser_, &QRadioButton::toggled, field, &QWidget::setEnabled);
    }
    Fill();
    password_->setFocus();
}

bool TFdblink::eventFilter(QObject *watched, QEvent *event)
{
    const int key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent *>(event)->key() : 0;
    if (key != Qt::Key_Return && key != Qt::Key_Enter) return TFbaseform::eventFilter(watched, event);
    if (asSystemUser_->isChecked()) asSystemUser_->setFocus();
    else password_->setFocus();
    return true;
}

void TFdblink::Fill()
{
    shown_ = ConnectionSettings::Read();
    if (!Settings("DataServer.ini").Exists()) shown_.Server = "127.0.0.1", shown_.Port = GetSqlServerPort();
    server_->setText(shown_.Server);
    (shown_.Load == 2 ? asServerUser_ : asSystemUser_)->setChecked(true);
    user_->setText(shown_.ServerUser);
    password_->setText(shown_.ServerPass);
}

ConnectionSettings TFdblink::Entered() const
{
    ConnectionSettings entered = shown_;
    entered.Server = server_->text().trimmed();
    entered.Load = asServerUser_->isChecked() ? 2 : 1;
    entered.ServerUser = user_->text().trimmed().isEmpty() ? "SA" : user_->text().trimmed();
    entered.ServerPass = password_->text().trimmed();
    return entered;
}

void TFdblink::Connect()
{
    // The data server may have written the file meanwhile. What somebody typed here counts more.
    if (Entered() == shown_) Fill();
    if (server_->text().trimmed().isEmpty()) {
        ShowMessageBox("服务器名称不能为空！");
        server_->setFocus();
        return;
    }
    const ConnectionSettings entered = Entered();
    connection_ = TryToConnect(entered, way_);
    if (!connection_) return;
    entered.Write();
    accept();
}

std::unique_ptr<Database> TFdblink::Run()
{
    exec();
    return std::move(connection_);
}
