#pragma once

#include "ui/lists/grid_column.h"

namespace stockroom {

using Columns = std::vector<Column>;

constexpr Decimals threeDecimals{3}; // how the inventory shows stock
inline Column Counted(const QString &caption, const QByteArray &field)
{
    return {caption, field, PlainText{}, Footer::Count};
}
inline Column Summed(const QString &caption, const QByteArray &field, Format format = Amount{})
{
    return {caption, field, std::move(format), Footer::Sum};
}
Column TypeColumn(const QString &caption, const QByteArray &field); // of a document or a line, by its name

Columns InBand(const QString &band, Columns columns);
Columns Joined(std::initializer_list<Columns> parts);

// For rows of DocumentLine, behind columns on where they come from.
Columns LineColumns(const Columns &before = {});
// For rows of CountedGoods.
Columns CountColumns(const QString &stockCaption);

} // namespace stockroom
