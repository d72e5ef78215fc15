#pragma once

#include "ui/forms/tfbaseform.h"

class QLineEdit;

namespace tapfront {

// Hides the program until the operator has typed his password again. A tap brings the keys, or takes them away.
class TFlockscreen : public TFbaseform {
public:
    TFlockscreen();

    void reject() override {} // nothing but the password closes it

protected:
    void mousePressEvent(QMouseEvent *event) override;

private:
    QWidget *MakePanel();
    void CheckPassword();

    QWidget *panel_, *notice_;
    QLineEdit *password_;
};

} // namespace tapfront
