/*
 * Translates the client library's connection report into a message for the operator by searching
 * it for known phrases, English or Chinese.
 */
#include "core/connection_failure.h"

#include <QRegularExpression>

QString WhyNotConnected(const QString &report)
{
    // The first match wins, so narrow patterns stand before wide ones: a report of "password
    // authentication failed" would also match the plain "authentication failed" further down.
    static const std::pair<const char *, QString> reasons[] = {
        {"password authentication failed|Password 认证失败", wrongPassword},
        {"no password supplied", noPassword},
        {"authentication failed|认证.*失败|pg_hba|Permission denied|权限不够|role .* does not exist|角色.*不存在",
         "服务器不允许以这种方式登录，请检查数据库登录设置！"},
        {"database .* does not exist|数据库.*不存在", "该服务器上还没有本系统的数据库。"},
        {"the database system is|数据库系统", "数据库服务正在启动或停止，请稍后重试！"},
        {"too many clients|connection slots|太多的客户|连接位置", "数据库服务器的连接已满，请稍后重试！"},
        {"could not translate host name|主机名", "找不到该服务器，请检查服务器名称！"},
        {"Connection refused|No such file or directory|拒绝连接|没有那个文件或目录",
         "数据库服务没有运行，或端口号不正确。"},
    };
    for (const auto &[pattern, reason] : reasons)
        if (report.contains(QRegularExpression(pattern))) return reason;
    return "数据库服务器没有响应，请检查网络、服务器名称和端口号！";
}
