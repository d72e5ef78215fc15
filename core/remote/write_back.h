#pragma once

#include "core/remote/trmoclient.h"

QString TableNameOfQuery(const QString &query); // the first one behind "from"

// Sends changed records of a query's answer back to its table. A record is found by its field "id"; without one it is
// refused.
class WriteBack {
public:
    WriteBack(TRmoClient &client, const QString &query, const std::vector<RecordSet::Field> &fields);

    void DataSetBeforePost(RecordSet::Record &record); // one without an id is inserted, and gets it
    void DataSetBeforeDelete(const RecordSet::Record &record);

private:
    QString Condition(const RecordSet::Record &record) const;

    TRmoClient &client_;
    const QString table_;
    const std::vector<RecordSet::Field> fields_;
    size_t key_ = 0;
};
