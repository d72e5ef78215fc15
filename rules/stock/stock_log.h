#pragma once

#include "core/presence.h"
#include "core/system_log.h"

inline void WriteStockLog(const QString &kind, const QString &text) { WriteSystemLog(kind, text, stockModule); }
