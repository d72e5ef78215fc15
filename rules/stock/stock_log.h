/*
 * Logs under the stock module, within the caller's transaction.
 */
#pragma once

#include "core/presence.h"
#include "core/system_log.h"

inline void WriteStockLog(Transaction &change, const QString &kind, const QString &text)
{
    WriteSystemLog(change, kind, text, stockModule);
}
