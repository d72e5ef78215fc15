#include "core/this_computer.h"

#include <QSysInfo>

bool IsThisComputer(const QString &server)
{
    return QStringList{"", ".", "(local)", "localhost", "127.0.0.1", "::1", QSysInfo::machineHostName()}.contains(server.trimmed(),
                                                                                                                  Qt::CaseInsensitive);
}
