/*
 * Makes the text of one cell from a row, and the text under a column from the rows of a list.
 * Cells and footers share NumberText, so a sum or a quotient gets the decimals and percent sign of
 * the cells above it. Rows that are blank for a column add nothing to its sums.
 */
#include "ui/lists/grid_column.h"

#include <numeric>

namespace {

QString NumberText(const Column &column, Money value)
{
    // The cut takes 4 - count characters: with a count of 2 the last two go, with 3 the last one.
    // The count may not exceed 4, since chopped() takes no negative number.
    if (const auto *decimals = std::get_if<Decimals>(&column.format))
        return value.Rounded(decimals->count).Exact().chopped(4 - decimals->count);
    if (column.Shows<Percent>()) return value.Text() + '%';
    return column.Shows<Amount>() ? value.Text() : value.Shortest();
}

} // namespace

QString Column::Text(const Row &row) const
{
    if (const auto *made = std::get_if<Computed>(&format)) return made->text(row);
    if ((isBlank && isBlank(row)) || (IsNumeric() && row.IsNull(field))) return {};
    if (IsNumeric() && !Shows<Number>()) return NumberText(*this, row.Amount(field));
    if (Shows<CheckBox>()) return row.Flag(field) ? "是" : "否";
    const QString stored = row.Text(field);
    if (const auto *choice = std::get_if<Choice>(&format)) {
        bool isNumber = false;
        const int value = stored.toInt(&isNumber);
        return isNumber ? choice->words.value(value, stored) : stored;
    }
    return QString(stored).replace('\n', ' ');
}

QString Column::FooterText(const Rows &rows) const
{
    const auto sumOf = [&](const QByteArray &name) {
        return std::accumulate(rows.begin(), rows.end(), Money(), [&](Money sum, const Row &row) {
            return isBlank && isBlank(row) ? sum : sum + row.Amount(name);
        });
    };
    // A quotient goes before `footer`. It divides sums, not cells: 300 and 200 give 1.5. A divisor
    // of zero, as in an empty list, gives no text.
    if (!quotient.first.isEmpty()) {
        const Money divisor = sumOf(quotient.second);
        return divisor == Money{} ? QString()
                                  : NumberText(*this, sumOf(quotient.first).DividedBy(divisor.As<Quantity>()));
    }
    if (footer == Footer::None) return {};
    if (footer == Footer::Count) return "合计：" + QString::number(rows.size());
    if (footer == Footer::Records) return "共" + QString::number(rows.size()) + "条记录";
    const Money sum = sumOf(field);
    if (footer == Footer::Sum) return NumberText(*this, sum);
    if (rows.empty()) return {};
    const Money mean = sum.DividedBy(Quantity::Whole(qint64(rows.size())));
    return "均价" + mean.Rounded(2).Shortest();
}
