/*
 * Rewrites full-width signs in the input itself, then tests the whole of it against one pattern.
 */
#include "ui/forms/number_validator.h"

NumberValidator::NumberValidator(int decimals, bool mayBeNegative, QObject *parent) : QValidator(parent)
{
    const QString minus = mayBeNegative ? "-?" : "",
                  fraction = decimals > 0 ? QString("(\\.\\d{0,%1})?").arg(decimals) : QString();
    shape_.setPattern(QRegularExpression::anchoredPattern(minus + "\\d{0,9}" + fraction));
}

QValidator::State NumberValidator::validate(QString &input, int &) const
{
    for (QChar &letter : input) {
        if (letter == u'。' || letter == u'．') letter = '.';
        if (letter == u'－') letter = '-';
        if (letter >= u'０' && letter <= u'９') letter = QChar(letter.unicode() - u'０' + u'0');
    }
    // Unfinished input such as "" or "12." can fit the pattern too. Invalid makes the line edit
    // refuse the key.
    return shape_.match(input).hasMatch() ? Acceptable : Invalid;
}
