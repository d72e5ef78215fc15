#pragma once

#include <QString>

// Does this name of a database server stand for the computer that the program runs on?
bool IsThisComputer(const QString &server);
