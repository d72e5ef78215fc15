#pragma once

#include "core/settings.h"

// One key of a settings file: a flag, a text, a number, or a kind that is stored as its number.
template <class Value> struct Setting {
    const char *section, *key;
    Value missing{}; // what holds while it was never saved

    Value In(const Settings &file) const
    {
        if constexpr (std::is_same_v<Value, bool>) return file.Flag(section, key, missing);
        else if constexpr (std::is_same_v<Value, QString>) return file.Text(section, key, missing);
        else return Value(file.Number(section, key, int(missing)));
    }

    void Store(Settings &file, const Value &value) const
    {
        if constexpr (std::is_same_v<Value, QString>) file.WriteText(section, key, value);
        else file.WriteNumber(section, key, int(value));
    }

    Setting WhileMissing(Value value) const { return {section, key, value}; }
};
