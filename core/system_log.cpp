#include "core/system_log.h"

#include "core/tdm.h"

#include <QSysInfo>

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>

namespace {
QString software = "餐饮管理";
}

void NameSoftwareInLog(const QString &name) { software = name; }

void WriteSystemLog(const QString &kind, const QString &text, const QString &module) { WriteSystemLog(DM().db, kind, text, module); }

void WriteSystemLog(Sql &change, const QString &kind, const QString &text, const QString &module)
{
    const LoginState &login = DM().login;
    change.Execute(
        "insert into c_xtrz (xtrz_rq, xtrz_lx, xtrz_nr, xtrz_czy, xtrz_yyzdmc, xtrz_rjmc, xtrz_mkmc, xtrz_jsjmc) values ($1, $2, $3, $4, $5, $6, $7, $8)",
        QDateTime::currentDateTime().toString("yyyy-MM-dd HH:mm"), kind.trimmed(), text.trimmed(), login.OperatorName.trimmed(),
        login.PointName.trimmed(), software, module.trimmed(), GetComputerNameText().trimmed());
}

QString GetComputerNameText()
{
    const QString name = QSysInfo::machineHostName();
    return name.isEmpty() ? "未知" : name;
}

QString GetLocalIP(bool last)
{
    QString address = "0.0.0.0";
    ifaddrs *list = nullptr;
    if (getifaddrs(&list) != 0) return address;
    for (const ifaddrs *one = list; one; one = one->ifa_next) {
        if (!one->ifa_addr || one->ifa_addr->sa_family != AF_INET || !(one->ifa_flags & IFF_UP) || (one->ifa_flags & IFF_LOOPBACK))
            continue;
        char text[INET_ADDRSTRLEN];
        inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in *>(one->ifa_addr)->sin_addr, text, sizeof text);
        address = text;
        if (!last) break;
    }
    freeifaddrs(list);
    return address;
}
