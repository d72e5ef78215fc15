#pragma once

#include <QStringList>

// A list in one text: "少盐,\"多放 醋\"". Items with blanks, commas or quotes stand in quotes, theirs doubled.
QString WriteCommaText(const QStringList &items);
QStringList ReadCommaText(const QString &text); // blanks outside quotes part items too
