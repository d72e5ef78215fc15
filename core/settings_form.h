#pragma once

#include <QStringList>

#include <functional>
#include <map>

// A form on settings files that other programs may have open too. It writes only what was changed in it.
class SettingsForm {
public:
    // `writes` stores what the form shows. When it has just been filled, or is stored, nothing reaches a file.
    void Remember(const std::function<void()> &writes);
    void Save(const std::function<void()> &writes);

    // Among these `writes`: keys that mean something only together. One that was changed takes the others along.
    static void WriteAsOne(const std::function<void()> &writes);

private:
    friend class Settings;
    static bool IsRemembering() { return current && current->isRemembering_; }
    static bool Leaves(const QStringList &key, const QByteArray &value, bool isStored);

    static thread_local SettingsForm *current;
    std::map<QStringList, QByteArray> shown_;
    bool isRemembering_ = false;
};
