/*
 * Compares a server's name with the names of the local host, and reads this station's own name and
 * IPv4 address from the system.
 */
#include "core/this_computer.h"

#include <QSysInfo>

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>

bool IsThisComputer(const QString &server)
{
    return QStringList{"", ".", "(local)", "localhost", "127.0.0.1", "::1", QSysInfo::machineHostName()}.contains(
        server.trimmed(), Qt::CaseInsensitive);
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
    // Interfaces that are down, loopback or without an IPv4 address are passed over. With `last`
    // each hit overwrites the one before, so the final one stays.
    for (const ifaddrs *one = list; one; one = one->ifa_next) {
        if (!one->ifa_addr || one->ifa_addr->sa_family != AF_INET || !(one->ifa_flags & IFF_UP) ||
            (one->ifa_flags & IFF_LOOPBACK))
            continue;
        char text[INET_ADDRSTRLEN];
        inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in *>(one->ifa_addr)->sin_addr, text, sizeof text);
        address = text;
        if (!last) break;
    }
    freeifaddrs(list);
    return address;
}
