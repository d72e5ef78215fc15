#pragma once

#include "core/single_instance.h"
#include "ui/forms/tfbaseform.h"

#include <QMovie>

class QLineEdit;

// Hides a front desk behind a picture until its operator has typed his password again.
// A press on the picture brings the password panel, or takes it away.
class LockScreen : public TFbaseform {
public:
    static bool IsUp();

    void reject() override {} // nothing but the password closes it

protected:
    explicit LockScreen(const QString &notice);

    virtual void Refuse(); // a wrong password

    bool event(QEvent *event) override;
    bool eventFilter(QObject *watched, QEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *) override {} // the second click doesn't hide what the first has shown
    void keyPressEvent(QKeyEvent *event) override;
    void paintEvent(QPaintEvent *event) override;

    QWidget *panel_;
    QLineEdit *password_;

private:
    QWidget *MakePanel();
    void ShowPanel(bool isShown);
    void StartMovie();
    void CheckPassword();

    const SingleInstance lock_; // seen by the operator's other programs
    QWidget *notice_;
    QMovie movie_;
};
