#pragma once

#include <QStorageInfo>

// Where the disk of this folder is mounted, when less than that is free on it; else nothing.
inline QString FullDisk(const QString &folder, qint64 leastBytes)
{
    const QStorageInfo disk(folder);
    return disk.isValid() && disk.bytesAvailable() < leastBytes ? disk.rootPath() : QString();
}
