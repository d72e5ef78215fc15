#pragma once

#include "core/tdm.h"

// Stands for the rights group of an operator who was stopped or deleted after his login.
inline const QString stoppedGroup = "停用";

QString StoppedText(const LoginState &login); // tells him
QString HandedOverText(const LoginState &login);

// Every transaction of the data module begins with it. Its first statement throws when he was stopped, even if his
// program hasn't heard of it yet, when he has handed over at another station since his login here, or when he has lost
// a right that is in use.
void MustBeAtWork(Transaction &change, const LoginState &login);
