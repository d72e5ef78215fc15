#pragma once

#include "core/database.h"
#include "core/remote/link_settings.h"
#include "core/remote/trmohelper.h"

// All of these wait for the network: a window calls them from another thread.

inline const QString headOfficeIsSilent =
    "连接失败，请检查服务程序是否启动，或网络是否正常！<br>都正常时，请核对端口号、用户名和密码。";

// A connection of the caller's own, whether the link is switched on or not. Nothing when it can't be made.
std::unique_ptr<TRmoHelper> ConnectHeadOffice(const LinkSettings &settings, std::stop_token end = {});

// The program's connection, which has just answered. Nothing when the link is off or the head office is out of reach.
// Threads share it, so nobody begins a transaction on it.
std::shared_ptr<TRmoHelper> ConnectHeadOfficeFromIni();
void DisconnectHeadOffice();

// Asks the head office. When that fails, throws an Error with `failure`, or one that says which of the houses has the
// older programs: the other one is answered, but not what it asks.
QString WhyItFailed(TRmoHelper &link, Sql &own, const Error &error, const QString &failure);
template <class Question> auto AtHeadOffice(TRmoHelper &link, Sql &own, const QString &failure, Question ask)
{
    try {
        return ask();
    } catch (const Error &error) {
        throw Error(WhyItFailed(link, own, error, failure));
    }
}

// The head office may switch the link on for itself, to have a name and a number. What it would hear it has done
// already.
bool LeadsToOwnHouse(TRmoHelper &link, Sql &own);

// Throws when the head office lacks a column of members that this house has: what stands there would be lost.
void MustHaveMemberColumns(TRmoHelper &link, Sql &own);
