/*
 * Turns changed records of a query's answer into insert, update and delete statements. The
 * constructor settles the table and the position of the id once, and the other methods rely on
 * both. A record's values are matched to the fields by position.
 */
#include "core/remote/write_back.h"

#include "core/remote/sql_text.h"

namespace {

const QString wrongStatement = "SQL语句错误！";

// The server takes a quoted value for what the column needs.
QString Written(const RecordSet::Value &value) { return value ? QuotedText(QString::fromUtf8(*value)) : "NULL"; }

} // namespace

QString TableNameOfQuery(const QString &query)
{
    // "Select a, b From Goods,Units" gives the words select / a, / b / from / goods,units: "from"
    // is word 3 and the answer is "goods".
    const QStringList words = SplitText(query.toLower().simplified(), ' ');
    if (!query.contains("select", Qt::CaseInsensitive)) throw Error("无法自动提交，请先执行select");
    const qsizetype from = words.indexOf("from");
    // A missing "from" has the index -1 and is caught here too.
    if (from < 2 || from + 1 == words.size()) throw Error(wrongStatement); // "select" and a column come first
    return words[from + 1].section(',', 0, 0);
}

WriteBack::WriteBack(TRmoClient &client, const QString &query, const std::vector<RecordSet::Field> &fields)
    : client_(client), table_(QuotedName(TableNameOfQuery(query))), fields_(fields)
{
    while (key_ < fields.size() && fields[key_].name.toLower() != "id") ++key_;
    if (key_ == fields.size()) throw Error(wrongStatement);
}

QString WriteBack::Condition(const RecordSet::Record &record) const { return " where id = " + Written(record[key_]); }

void WriteBack::DataSetBeforePost(RecordSet::Record &record)
{
    QStringList names, values;
    for (size_t field = 0; field < fields_.size(); ++field) {
        if (field == key_ || fields_[field].kind == RecordSet::Bytes) continue;
        names << QuotedName(fields_[field].name);
        values << Written(record[field]);
    }
    // With the word row in front, PostgreSQL also accepts a list of just one column in the update.
    const QString columns = '(' + names.join(", ") + ')', row = '(' + values.join(", ") + ')';
    if (!record[key_])
        record[key_] = client_.OpenQuery("insert into " + table_ + columns + " values " + row + " returning id")
                           .TextAt(0)
                           .toUtf8();
    else if (!names.isEmpty())
        client_.ExecSql("update " + table_ + " set " + columns + " = row" + row + Condition(record));

    // Byte fields come last because their statements find the record by its id, which an insert
    // has only now supplied. A missing value is written as empty bytes.
    for (size_t field = 0; field < fields_.size(); ++field) {
        if (fields_[field].kind != RecordSet::Bytes) continue;
        client_.SaveBlob("update " + table_ + " set " + QuotedName(fields_[field].name) + " = " + blobMarker +
                             Condition(record),
                         record[field].value_or(QByteArray()));
    }
}

void WriteBack::DataSetBeforeDelete(const RecordSet::Record &record)
{
    client_.ExecSql("delete from " + table_ + Condition(record));
}
