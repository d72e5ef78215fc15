/*
 * Converts query results of libpq into a RecordSet, and a RecordSet into bytes and back. The data
 * server's side runs Of and then Encoded; the receiving side runs Decoded and reads the values.
 * Encoded and Decoded must agree on the order of the parts, since nothing in the bytes marks where
 * one ends. Reader checks each length against what is left, so damaged input ends in a
 * ProtocolError.
 */
#include "core/remote/record_set.h"

#include "core/remote/protocol.h"

#include <QtEndian>

#include <libpq-fe.h>

namespace {

// An empty value has length 0, so null needs a length that no value can have.
constexpr int nullLength = -1;

// Types not listed here, such as dates and booleans, travel as Text in the form PostgreSQL prints.
RecordSet::Kind KindOf(Oid type)
{
    enum : Oid { bytea = 17, int8 = 20, int2 = 21, int4 = 23, float4 = 700, float8 = 701, numeric = 1700 };
    if (type == bytea) return RecordSet::Bytes;
    return std::set<Oid>{int8, int2, int4, float4, float8, numeric}.contains(type) ? RecordSet::Number
                                                                                   : RecordSet::Text;
}

// Takes the bytes from front to back. It holds a view, so the array it was made from must outlive
// it.
class Reader {
public:
    explicit Reader(const QByteArray &bytes) : rest_(bytes) {}

    int Int() { return qFromBigEndian<qint32>(Take(sizeof(qint32)).constData()); }

    // Of things that take at least an integer each.
    int Count()
    {
        const int count = Int();
        // Limits the loops of Decoded before they start: with 40 bytes left, a count above 10
        // can't be true.
        if (count < 0 || count > rest_.size() / qsizetype(sizeof(qint32))) throw ProtocolError();
        return count;
    }

    QByteArray Take(qsizetype size)
    {
        // Also catches negative lengths other than nullLength, which Decoded passes on unchecked.
        if (size < 0 || size > rest_.size()) throw ProtocolError();
        const QByteArrayView taken = rest_.first(size);
        rest_ = rest_.sliced(size);
        return taken.toByteArray();
    }

private:
    QByteArrayView rest_;
};

} // namespace

RecordSet RecordSet::Of(const pg_result *result)
{
    RecordSet set;
    const int columns = PQnfields(result);
    for (int column = 0; column < columns; ++column)
        set.fields.push_back({QString::fromUtf8(PQfname(result, column)), KindOf(PQftype(result, column))});
    // Rows without columns would take no bytes when encoded, and Reader::Count would refuse their
    // number, so they are left out.
    for (int row = 0; columns > 0 && row < PQntuples(result); ++row) {
        Record &record = set.records.emplace_back();
        for (int column = 0; column < columns; ++column) {
            // For null, PQgetvalue gives an empty string; only PQgetisnull tells the two apart.
            const QByteArray value(PQgetvalue(result, row, column));
            if (PQgetisnull(result, row, column)) record.emplace_back();
            else if (set.fields[size_t(column)].kind == Bytes)
                record.push_back(QByteArray::fromHex(value.mid(2))); // behind "\x"
            else record.push_back(value);
        }
    }
    return set;
}

RecordSet RecordSet::Of(const std::vector<std::shared_ptr<pg_result>> &results)
{
    RecordSet set;
    bool goesOn = false;
    for (const auto &result : results) {
        RecordSet next = Of(result.get());
        // In single-row mode each row is a result of its own, and one without rows closes the
        // statement. Two rows arrive as SINGLE_TUPLE, SINGLE_TUPLE, TUPLES_OK: the first replaces
        // the set, the others are appended, and the next statement replaces it again.
        if (goesOn) std::ranges::move(next.records, std::back_inserter(set.records));
        else set = std::move(next);
        goesOn = PQresultStatus(result.get()) == PGRES_SINGLE_TUPLE;
    }
    return set;
}

QByteArray RecordSet::Encoded() const
{
    QByteArray bytes = WireInt(int(fields.size()));
    for (const Field &field : fields) bytes += WireBytes(EncodeText(field.name)) + WireInt(field.kind);
    bytes += WireInt(int(records.size()));
    for (const Record &record : records) {
        for (size_t column = 0; column < fields.size(); ++column) {
            const Value &value = record[column];
            // Each record must have a value for every field, as the columns are counted by
            // `fields`.
            if (!value) bytes += WireInt(nullLength);
            else bytes += WireBytes(fields[column].kind == Text ? EncodeText(QString::fromUtf8(*value)) : *value);
        }
    }
    return bytes;
}

RecordSet RecordSet::Decoded(const QByteArray &bytes)
{
    Reader reader(bytes);
    RecordSet set;
    for (int left = reader.Count(); left > 0; --left) {
        const QString name = DecodeText(reader.Take(reader.Int()));
        const int kind = reader.Int();
        // Checked before the cast, so that a Kind outside the enumeration never gets into a field.
        if (kind < Text || kind > Bytes) throw ProtocolError();
        set.fields.push_back({name, Kind(kind)});
    }
    for (int left = reader.Count(); left > 0; --left) {
        Record &record = set.records.emplace_back();
        for (const Field &field : set.fields) {
            const int length = reader.Int();
            if (length == nullLength) record.emplace_back();
            else record.push_back(field.kind == Text ? DecodeText(reader.Take(length)).toUtf8() : reader.Take(length));
        }
    }
    return set;
}

QString RecordSet::TextAt(size_t record, size_t field) const
{
    if (record >= records.size() || field >= fields.size()) throw ProtocolError();
    return QString::fromUtf8(records[record][field].value_or(QByteArray()));
}
