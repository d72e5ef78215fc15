#include "memberhall/link_status.h"

#include "core/clock.h"
#include "core/tdm.h"
#include "rules/chain/head_office_link.h"
#include "rules/chain/member_exchange.h"
#include "rules/messages/sms_settings.h"

namespace memberhall {

namespace {
LinkStatus *shownStatus = nullptr;
}

LinkStatus::LinkStatus() : sms_(new ShownText), exchange_(new ShownText)
{
    shownStatus = this;
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(24);
    row->addWidget(sms_);
    row->addWidget(exchange_);

    if (SmsSettings::LogsInAtStart()) {
        const SmsAccount account = SmsSettings(DM().db).Account();
        InBackground(sms_,
                     [account](std::stop_token) { return "短信" + SmsGateway::LoginSmsAccount(account).Status(); });
    }

    timer_.callOnTimeout(this, [this] {
        if (!worker_.WaitUntilIdle(0)) return;
        InBackground(exchange_, [](std::stop_token end) {
            const QString warning = SyncMembersWithHeadOffice(*DM().SecondConnection(), end);
            return ("会员信息更新于" + Now().time().toString("HH:mm") + ' ' + warning).trimmed();
        });
    });
    const LinkSettings link = LinkSettings::Read();
    constexpr int minutesInDay = 24 * 60;
    if (link.Qy && link.Update) timer_.start(std::chrono::minutes(std::clamp(link.Update_sj, 1, minutesInDay)));
}

LinkStatus::~LinkStatus()
{
    shownStatus = nullptr;
    DisconnectHeadOffice();
}

void LinkStatus::ShowSmsStatus(const QString &status)
{
    if (shownStatus) shownStatus->sms_->setText("短信" + status);
}

void LinkStatus::InBackground(ShownText *label, std::function<QString(std::stop_token)> work)
{
    worker_.Do([label, work](std::stop_token end) {
        QString text;
        try {
            text = work(end);
        } catch (const Error &error) {
            text = error.Text();
        }
        QMetaObject::invokeMethod(label, [label, text] { label->setText(text); });
    });
}

} // namespace memberhall
