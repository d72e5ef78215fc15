#pragma once

#include "core/settings.h"

#include <QCheckBox>

// A tick that stands the same way the next time, also after a restart; `atFirst` until somebody changes it.
class RememberedTick : public QCheckBox {
public:
    RememberedTick(const QString &caption, Settings &settings, const QString &section, const QString &key,
                   bool atFirst = false);
};
