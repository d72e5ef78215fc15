#pragma once

#include "core/tdm.h"
#include "ui/forms/till_dialog.h"

// A member with a password types it before his card pays.
class tfsettlement_member_pass : public TillDialog {
public:
    tfsettlement_member_pass(const QString &cardNumber, const QString &name,
                             std::function<bool(const QString &typed)> fits);

    bool Run() { return EditDialog::Run().has_value(); }
};

// Before money leaves his card: what the member has typed. Empty when he has no password, nothing when he doesn't
// agree.
std::optional<QString> AskMemberPassword(tdm &dm, const QString &member);
