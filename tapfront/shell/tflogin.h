#pragma once

#include "rules/staff/login.h"
#include "ui/forms/tfbaseform.h"

class OperatingPointEdit;
class QLineEdit;
class QStackedWidget;

namespace tapfront {

// Logs an operator in, by his staff number and password or by his card.
class tflogin : public TFbaseform {
public:
    enum Occasion {
        Start,
        Again,    // from the map: the same operator may come back
        Handover, // somebody else must take over
    };
    explicit tflogin(Occasion occasion, const QString &takenOver = {}); // what the next operator takes over

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    QWidget *MakeManualPanel();
    QWidget *MakeCardPanel();
    bool IsByCard() const;
    void SwitchPanel();
    void Enter();
    void EnterByPassword();
    void EnterByCard();
    void Finish(const Row &who, Login::Outcome outcome);
    Login::Occasion LoginOccasion() const;

    Login login_;
    const Occasion occasion_;
    QStackedWidget *panels_;
    QLineEdit *number_, *password_, *card_;
    OperatingPointEdit *point_;
    QPushButton *switch_;
};

} // namespace tapfront
