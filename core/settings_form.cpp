/*
 * Filters the writes of a form: Remember runs them just to note keys and values, and Save runs
 * them again while Settings asks Leaves about each and skips those that are stored and unchanged.
 */
#include "core/settings_form.h"

#include <QScopedValueRollback>

#include <algorithm>

thread_local SettingsForm *SettingsForm::current = nullptr;

void SettingsForm::Remember(const std::function<void()> &writes)
{
    const QScopedValueRollback here(current, this);
    const QScopedValueRollback remembering(isRemembering_, true);
    writes();
}

void SettingsForm::Save(const std::function<void()> &writes)
{
    const QScopedValueRollback here(current, this);
    writes();
}

void SettingsForm::WriteAsOne(const std::function<void()> &writes)
{
    if (!current || current->isRemembering_) return writes();
    SettingsForm now;
    now.Remember(writes);
    // Both maps are sorted, as includes() requires. If one pair differs, the group runs without a
    // current form, and Leaves skips none of it.
    const bool isChanged = !std::ranges::includes(current->shown_, now.shown_);
    const QScopedValueRollback all(current, isChanged ? nullptr : current);
    writes();
}

bool SettingsForm::Leaves(const QStringList &key, const QByteArray &value, bool isStored)
{
    if (!current) return false;
    if (current->isRemembering_) {
        current->shown_[key] = value;
        return true;
    }
    const auto shown = current->shown_.find(key);
    // A key that the file lacks is written even if unchanged.
    return isStored && shown != current->shown_.end() && shown->second == value;
}
