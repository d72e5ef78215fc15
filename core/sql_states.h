#pragma once

#include <QString>

// Refusals of the server that the operator can do something about, by their SQLSTATE.
inline bool IsDiskFull(const QString &sqlState) { return sqlState == "53100"; }
inline bool WaitedInVain(const QString &sqlState) { return sqlState == "55P03" || sqlState == "40P01"; } // a deadlock

// This program was left running while another station's upgraded the database.
inline bool IsOutdated(const QString &sqlState)
{
    const QString lacksRight = "42501";
    return sqlState.startsWith("42") && sqlState != lacksRight;
}
inline const QString programIsOutdated = "数据库已由新版本的程序升级，请先更新这台电脑上的程序！";
