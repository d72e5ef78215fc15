#pragma once

#include "ui/templates/report_template.h"

#include <QGroupBox>

#include <functional>

class ChoiceEdit;
class QDoubleSpinBox;

// The paper of a template: one of the usual ones, or any size, and its margins.
class PaperFields : public QGroupBox {
public:
    PaperFields(const Paper &paper, std::function<void()> changed);

    Paper Value() const;

private:
    void ShowKind();
    void TakeKind();

    ChoiceEdit *kind_;
    QDoubleSpinBox *width_, *height_, *left_, *top_, *right_, *bottom_;
};
