/*
 * Shows two texts side by side, the state of the SMS login and that of the exchange with the head
 * office. Both are set through invokeMethod, which runs the change in the thread of the label
 * itself. A pointer to the standing object lets the static call reach the SMS text, and without
 * one that call does nothing.
 */
#include "memberhall/link_status.h"

#include "core/tdm.h"
#include "rules/chain/head_office_link.h"
#include "rules/messages/sms_settings.h"

namespace memberhall {

namespace {
LinkStatus *shownStatus = nullptr;
}

LinkStatus::LinkStatus(std::function<void()> onExchanged)
    : sms_(new ShownText), exchange_(new ShownText), updates_([this, onExchanged](const QString &text, bool isNews) {
          QMetaObject::invokeMethod(exchange_, [=, this] {
              exchange_->setText(text);
              if (isNews) onExchanged();
          });
      })
{
    shownStatus = this;
    auto *row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->setSpacing(24);
    row->addWidget(sms_);
    row->addWidget(exchange_);

    if (!SmsSettings::LogsInAtStart()) return;
    // The account is read here, before the worker starts, so the worker's thread needs no
    // database.
    worker_.Do([this, account = SmsSettings(DM().db).Account()](std::stop_token) {
        QString status;
        try {
            status = "短信" + SmsGateway::LoginSmsAccount(account).Status();
        } catch (const Error &error) {
            status = error.Text();
        }
        QMetaObject::invokeMethod(sms_, [this, status] { sms_->setText(status); });
    });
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

} // namespace memberhall
