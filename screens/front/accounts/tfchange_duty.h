#pragma once

#include "rules/accounts/shift_handover.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/tfbaseform.h"

class TextEdit;
class QCheckBox;
class ReportPage;

// Ends the shift of the operator who is logged in, and lists the earlier handovers.
class tfchange_duty : public TFbaseform {
public:
    // `logInNext` shows this program's login. When nobody logs in there, the program ends.
    tfchange_duty(tdm &dm, LogInNext logInNext);

private:
    QWidget *MakeSummary();
    QWidget *MakeFigures() const;
    QWidget *MakeEntries();
    ReportPage *MakeHistory();
    void HandOver();

    tdm &dm_;
    LogInNext logInNext_;
    ShiftHandover handover_;
    Shift shift_; // as it was when the window opened
    MoneyEdit *handedUp_, *floatLeft_;
    TextEdit *note_;
    QCheckBox *prints_;
};

void ShowChangeDuty(LogInNext logInNext);
