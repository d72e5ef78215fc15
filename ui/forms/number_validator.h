#pragma once

#include <QRegularExpression>
#include <QValidator>

// Lets only numbers of a given shape be typed. Full-width digits and the Chinese full stop count as plain ones.
class NumberValidator : public QValidator {
public:
    NumberValidator(int decimals, bool mayBeNegative, QObject *parent);
    State validate(QString &input, int &position) const override;

private:
    QRegularExpression shape_;
};
