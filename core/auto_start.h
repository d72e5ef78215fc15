#pragma once

#include <QString>

// Whether a program of this folder starts when the user logs in.
void SetAutoStart(const QString &program, const QString &title, bool on);
bool HasAutoStart(const QString &program);
