#pragma once

#include <QString>

#include <functional>

// What is being saved on a page of the settings: the next transaction of the data module brings its row for the system
// log along, and it stands there if that one commits. Without a text there is none. Of several the innermost counts.
class SettingLog {
public:
    SettingLog(const QString &kind, const QString &text);
    ~SettingLog();
    SettingLog(const SettingLog &) = delete;

    static void Store(class Transaction &change);

private:
    const QString kind_;
    QString text_;
    SettingLog *const outer_;
};

// Settings that stand in files: nothing is written there without its row.
void StoreInFiles(const std::function<void()> &write);
