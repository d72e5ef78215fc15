#pragma once

#include "rules/staff/login.h"
#include "ui/forms/tfbaseform.h"

class ChoiceEdit;
class OperatingPointEdit;
class QLineEdit;

// Logs an operator in at an operating point: at the program's start, and when a shift is handed over.
class tflogin : public TFbaseform {
public:
    explicit tflogin(Login::Occasion occasion, const QString &takenOver = {}); // what the next operator takes over

protected:
    bool eventFilter(QObject *watched, QEvent *event) override; // the way of the keys through the fields

private:
    void LoadOperators();
    void Enter();
    void Refuse(const QString &text); // shakes the window first

    Login login_;
    Login::Occasion occasion_;
    ChoiceEdit *operator_;
    OperatingPointEdit *point_;
    QLineEdit *password_;
    QPushButton *ok_;
};
