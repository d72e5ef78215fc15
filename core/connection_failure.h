#pragma once

#include <QString>

// Why no connection came about, in the operator's words. The client library gives no code, only a report that is partly
// English.
QString WhyNotConnected(const QString &report);

// Two of its answers: the server runs.
inline const QString wrongPassword = "用户名称或登录密码不正确！", noPassword = "请输入登录密码！";
