#pragma once

#include "core/database.h"

// The answer to a query, as it travels to a branch.
struct RecordSet {
    enum Kind { Text, Number, Bytes };
    struct Field {
        QString name;
        Kind kind = Text;
    };
    using Value = std::optional<QByteArray>; // nothing is null; texts in UTF-8, numbers as decimal text
    using Record = std::vector<Value>;

    std::vector<Field> fields;
    std::vector<Record> records;

    static RecordSet Of(const pg_result *result);
    // Of a script's last statement, when its rows came one by one.
    static RecordSet Of(const std::vector<std::shared_ptr<pg_result>> &results);

    // The number of fields, each one's name and kind; the number of records, each value with its length (-1 for null).
    QByteArray Encoded() const;
    static RecordSet Decoded(const QByteArray &bytes); // throws a ProtocolError

    // "" for null; throws a ProtocolError when there is no such value.
    QString TextAt(size_t record, size_t field = 0) const;
};
