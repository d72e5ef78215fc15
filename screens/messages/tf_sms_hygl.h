#pragma once

#include "rules/members/member_register.h"
#include "ui/lists/report_screen.h"

// Chooses the members who get a message.
class TF_SMS_hygl : public ReportScreen {
public:
    explicit TF_SMS_hygl(Database &db);

private:
    Rows Find(const Asked &asked);

    Database &db_;
    std::optional<MemberQuery> advanced_; // takes the place of the filters for one search
    QPushButton *send_;
};

// The button's menu of a list of members, whose rows hold m_yddh: a message to the chosen one, or to all of them.
void OfferSmsToMembers(Database &db, QWidget &button, const Grid &members, const QString &remark = "自定义群发");

void ShowMemberSms();
