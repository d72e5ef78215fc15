/*
 * Builds a result of one row in memory with libpq, so that values without a statement behind them
 * can be read through the same Row as a server's answer.
 */
#include "core/made_row.h"

#include <libpq-fe.h>

Row MakeRow(const std::vector<std::pair<QByteArray, SqlValue>> &values)
{
    std::shared_ptr<pg_result> result(PQmakeEmptyPGresult(nullptr, PGRES_TUPLES_OK), PQclear);
    std::vector<PGresAttDesc> columns;
    for (const auto &[name, value] : values)
        columns.push_back({.name = const_cast<char *>(name.constData())}); // it is copied
    bool done = PQsetResultAttrs(result.get(), int(columns.size()), columns.data());
    // Setting a value in row 0 of an empty result creates that row, so `values` must not be empty.
    for (int column = 0; done && column < int(values.size()); ++column)
        done = PQsetvalue(result.get(), 0, column, const_cast<char *>(values[column].second.Data()),
                          values[column].second.Size());
    if (!done) throw std::bad_alloc();
    return Row(std::move(result), 0);
}

Row ChangedRow(const Row &row, std::vector<std::pair<QByteArray, SqlValue>> values)
{
    for (auto &[name, value] : values) name = name.toLower(); // as the server names them
    for (const QByteArray &name : row.ColumnNames()) {
        // The names added below are searched too, so a column name that occurs twice is taken
        // once.
        if (std::ranges::any_of(values, [&](const auto &value) { return value.first == name; })) continue;
        values.emplace_back(name, row.IsNull(name) ? SqlValue(std::nullopt) : SqlValue(row.Text(name)));
    }
    return MakeRow(values);
}
