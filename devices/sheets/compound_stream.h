#pragma once

#include <QByteArray>

// A stream out of the container of older office files. Throws when it isn't there, or the container is damaged.
QByteArray CompoundStream(const QByteArray &file, const QString &name);
