/*
 * Lets the user edit the service's settings, and runs the service to match them. Save checks the
 * port, Store logs and writes the fields, and Restart builds the service from what is then stored.
 * The constructor ends with Restart too, so a service that is switched on runs as soon as the
 * panel exists. A timer repeats ShowState every second, because the panel isn't told when branches
 * come and go.
 */
#include "dbrelay/service_panel.h"

#include "core/setting_log.h"
#include "devices/run_aside.h"
#include "ui/forms/boxes.h"
#include "ui/forms/password_edit.h"
#include "ui/forms/plain_button.h"

namespace {
constexpr int highestPort = 65535;
}

ServicePanel::ServicePanel() : state_(new ShownText({}, "title")), branches_(new QPlainTextEdit)
{
    const ServiceSettings stored = ServiceSettings::Read();
    auto *settings = new QGroupBox("连锁服务设置");
    auto *fields = new QFormLayout(settings);
    fields->addRow("", isOn_ = new TickEdit("启用连锁服务，允许分店连接", stored.Qy));
    fields->addRow("端口号：", port_ = new NumberEdit(stored.Port));
    fields->addRow("登录用户名：", user_ = new TextEdit(stored.User));
    fields->addRow("登录密码：", password_ = new PasswordEdit(stored.Pass));
    auto *save = PlainButton("保存并应用", [this] { Save(); });
    save->setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    fields->addRow("", save);

    auto *connected = new QGroupBox("已连接的分店");
    branches_->setObjectName("branches");
    branches_->setReadOnly(true);
    branches_->setFocusPolicy(Qt::NoFocus);
    branches_->setPlaceholderText("没有分店连接");
    branches_->setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Ignored);
    (new QVBoxLayout(connected))->addWidget(branches_);

    state_->setObjectName("state");
    state_->setWordWrap(true);
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);
    page->setSpacing(14);
    page->addWidget(settings);
    page->addWidget(state_);
    page->addWidget(connected, 1);

    // The starting point for the first change that Store logs, so the fields must be filled by
    // now.
    shown_ = ReadFields(*this);
    connect(&refresh_, &QTimer::timeout, this, [this] { ShowState(); });
    refresh_.start(std::chrono::seconds(1));
    Restart();
}

void ServicePanel::Save()
{
    // RemoteService takes 0 as any free port, which no branch could know beforehand, so it is
    // refused here.
    if (port_->Value() < 1 || port_->Value() > highestPort) {
        ShowMessageBox("请输入正确的端口号！");
        return port_->setFocus();
    }
    // Taken before Restart replaces the service: onSwitchedOn is for a service that runs where
    // none did, not for a new port or password.
    const bool wasServing = service_ != nullptr;
    Store();
    Restart();
    if (!problem_.isEmpty()) ShowMessageBox(problem_);
    else if (service_ && !wasServing && onSwitchedOn) onSwitchedOn();
}

void ServicePanel::Store()
{
    const ShownFields now = ReadFields(*this);
    const SettingLog log("修改连锁服务设置", ChangesText(shown_, now));
    StoreInFiles([this] {
        ServiceSettings{isOn_->Value(), port_->Value(), user_->Value(), password_->Value()}.Write();
    });
    // Reached only when the write has returned; after an exception the next save still compares
    // with the old fields.
    shown_ = now;
}

void ServicePanel::Restart()
{
    const ServiceSettings settings = ServiceSettings::Read();
    // Moved out first, so that a ShowState during the work finds no service instead of one that is
    // being destroyed.
    std::unique_ptr<RemoteService> service = std::move(service_);
    problem_.clear();
    try {
        RunAside([&] {
            service.reset(); // it waits for the statements in hand, and frees the port
            if (settings.Qy) service = std::make_unique<RemoteService>(settings, ConnectionSettings::Read());
        });
    } catch (const Error &error) {
        // The old service is gone by now and no new one was made, so service_ becomes empty and
        // ShowState gives the reason.
        problem_ = error.Text();
    }
    service_ = std::move(service);
    ShowState();
}

void ServicePanel::ShowState()
{
    if (service_) state_->setText(QString("连锁服务正在监听端口 %1").arg(service_->Port()));
    else state_->setText(problem_.isEmpty() ? "连锁服务未启用" : "连锁服务没有启动：" + problem_);
    const QString branches = service_ ? service_->Branches().join('\n') : QString();
    // Setting the same text again would throw the list back to its top every second.
    if (branches != branches_->toPlainText()) branches_->setPlainText(branches);
}
