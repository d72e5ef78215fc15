#pragma once

#include <QString>

// Why no connection came about, in the operator's words. The client library gives no code, only a report that is partly
// English.
QString WhyNotConnected(const QString &report);
