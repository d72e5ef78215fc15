#include "chipwriter/card_numbers.h"

#include "devices/cards/member_card.h"

namespace {

qint64 PowerOfTen(qsizetype exponent)
{
    qint64 power = 1;
    while (exponent-- > 0) power *= 10;
    return power;
}

// One step over an unwanted digit: it goes up by one, which leaves out all numbers that have it there.
// Of several, the one nearest the end counts.
qint64 StepOver(qint64 number, const QString &unwanted)
{
    const QString digits = QString::number(number);
    qsizetype place = -1;
    for (const QChar digit : unwanted) place = std::max(place, digits.indexOf(digit));
    return place < 0 ? number : number + PowerOfTen(digits.size() - 1 - place);
}

} // namespace

QStringList GenerateCardNumbers(const NumberSeries &series)
{
    const qsizetype width = series.start.size();
    if (width > LongestCardNumber(CardKind::Contactless)) return {};
    const QString unwanted = QString(series.leavesOut4 ? "4" : "") + (series.leavesOut7 ? "7" : "");

    QStringList numbers;
    numbers.reserve(series.count);
    for (qint64 number = series.start.toLongLong(); numbers.size() < series.count; ++number) {
        number = StepOver(number, unwanted);
        numbers += series.prefix + QString::number(number).rightJustified(width, '0') + series.suffix;
    }
    return numbers;
}
