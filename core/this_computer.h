#pragma once

#include <QString>

// Does this name of a database server stand for the computer that the program runs on?
bool IsThisComputer(const QString &server);

QString GetComputerNameText(); // "未知" when it can't be read
QString GetLocalIP(bool last); // first or last address of this station; "0.0.0.0" without one
