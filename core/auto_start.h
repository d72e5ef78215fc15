#pragma once

#include <QString>

// Whether a program of this folder starts when the user logs in. Other copies of the suite are not concerned.
void SetAutoStart(const QString &program, const QString &title, bool on);
bool HasAutoStart(const QString &program);
