#pragma once

#include <QHash>
#include <QString>

#include <vector>

// What a report template is filled with. All of it is plain text, as it is to stand on the paper.
struct ReportData {
    using Values = QHash<QString, QString>; // by the name that stands in square brackets

    QString templateName; // "settlement.rgf", in the suite's folder "report"
    Values values;
    std::vector<Values> lines; // each repeats the table row that names its fields
};

enum class ReportOutput { Print, Preview };
