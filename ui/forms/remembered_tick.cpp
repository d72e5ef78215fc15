/*
 * Reads the tick from the settings once, then writes each change back.
 */
#include "ui/forms/remembered_tick.h"

#include "ui/forms/commands.h"

RememberedTick::RememberedTick(const QString &caption, Settings &settings, const QString &section, const QString &key,
                               bool atFirst)
    : QCheckBox(caption)
{
    setChecked(settings.Flag(section, key, atFirst));
    // Connected after setChecked(), so reading writes nothing back. `settings` must outlive the
    // tick.
    connect(this, &QCheckBox::toggled, this, [&settings, section, key](bool ticked) {
        ShowErrorsOf([&] { settings.WriteFlag(section, key, ticked); });
    });
}
