#include "ui/lists/grid_column.h"

#include <numeric>

QString Column::Text(const Row &row) const
{
    if (const auto *made = std::get_if<Computed>(&format)) return made->text(row);
    if (IsNumeric() && row.IsNull(field)) return {};
    if (Shows<Amount>()) return row.Amount(field).Text();
    if (Shows<Quantity>()) return row.Amount(field).Shortest();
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
    if (footer == Footer::None) return {};
    if (footer == Footer::Count) return "合计：" + QString::number(rows.size());
    const Money sum =
        std::accumulate(rows.begin(), rows.end(), Money(), [this](Money total, const Row &row) { return total + row.Amount(field); });
    return Shows<Amount>() ? sum.Text() : sum.Shortest();
}
