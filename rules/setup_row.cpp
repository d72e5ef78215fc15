#include "rules/setup_row.h"

#include "core/document_numbers.h"

QString SaveSetupRow(Transaction &change, const QString &table, const QString &keyColumn, const QString &code, const ColumnValues &values)
{
    QStringList columns{keyColumn}, places{"$1"}, assignments;
    std::vector<SqlValue> all{code};
    for (const auto &[column, value] : values) {
        all.push_back(value);
        const QString place = "$" + QString::number(all.size());
        columns << column;
        places << place;
        assignments << column + " = " + place;
    }
    if (code.isEmpty()) {
        const QString insert =
            "insert into " + table + " (" + columns.join(", ") + ") values (" + places.join(", ") + ") on conflict do nothing";
        return DocumentNumbers(change).Store(table, keyColumn, [&](const QString &drawn) {
            all.front() = drawn;
            return change.Execute(insert, all);
        });
    }
    const QString update = "update " + table + " set " + assignments.join(", ") + " where " + keyColumn + " = $1";
    if (change.Execute(update, all) == 0) throw Error("该记录已被其他操作员删除，无法保存！");
    return code;
}
