#pragma once

#include <QString>

// The one door to the computer's files. Nothing can be deleted, renamed or moved behind it, and it starts in the user's
// documents. What comes back is empty when the operator cancels.
QString ChooseFile(const QString &title, const QString &filter = {}, const QString &chosen = {});
QString ChooseFolder(const QString &title, const QString &chosen = {});
// A file to be written: the path as it was typed, without an ending of its own. Whoever writes it asks the other
// question first.
QString ChooseNewFile(const QString &title, const QString &filter, const QString &proposedName);
bool MayWriteOver(const QString &path); // true when there is no such file yet

QString NameWithDay(const QString &title); // "菜品列表 2024-05-01"
