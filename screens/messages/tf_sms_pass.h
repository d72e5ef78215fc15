#pragma once

#include "ui/forms/edit_dialog.h"

// Changes the password of the SMS account at the gateway, and then the stored one.
class TF_SMS_Pass : public EditDialog {
public:
    explicit TF_SMS_Pass(Database &db);
};
