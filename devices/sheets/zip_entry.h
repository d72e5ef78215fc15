#pragma once

#include <QByteArray>

#include <optional>

// A file out of a zip archive; nothing when it isn't in it. Throws when it is damaged, or too large for a spreadsheet.
std::optional<QByteArray> ZipEntry(const QByteArray &archive, const QString &name);
