#pragma once

#include <QByteArray>

// The container of older office files, here with a single stream in it.
QByteArray CompoundFile(const QString &streamName, QByteArray stream);
