/*
 * Fills a combo box with names and remembers the name set last, so that a value missing from the
 * list survives a refill.
 */
#include "screens/station/stored_choice.h"

StoredChoice::StoredChoice(const QStringList &names, const QString &none) : none_(none)
{
    SetNames(names);
    setCurrentIndex(-1);
}

void StoredChoice::SetNames(const QStringList &names)
{
    if (count() > 0 && names == names_) return;
    names_ = names;
    const QString value = Value();
    clear();
    if (!none_.isEmpty()) addItem(none_, "");
    for (const QString &name : names) addItem(name, name);
    SetValue(value);
}

void StoredChoice::SetValue(const QString &name)
{
    // Kept even when findData gives -1, so that Value() can still return it.
    stored_ = name;
    setCurrentIndex(findData(name));
}

QString StoredChoice::Value() const { return HasChoice() ? currentData().toString() : stored_; }
