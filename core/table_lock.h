#pragma once

#include <QStringList>

enum class LockMode { Take = 0, Release = 1, Test = 2 };

// Take: true when the table is ours now. Test: true when somebody holds it, we ourselves included.
// Release: always true; only the holder's release frees it. The name is the one the operator sees.
bool LockTable(const QString &name, LockMode mode, bool report);

// Holds dining tables against the other stations until it is dropped. It is moved along from screen to screen.
class TableLock {
public:
    // Throws when another station works on the table.
    [[nodiscard]] static TableLock Take(const QString &name);
    // All of them or none, in one trip to the server.
    [[nodiscard]] static TableLock TakeAll(const QStringList &names);
    // Throws while anybody works on the table.
    static void MustBeFree(const QString &name);
    ~TableLock();
    TableLock(TableLock &&other) noexcept;
    TableLock &operator=(TableLock &&other) noexcept;

    QString Name() const { return names_.value(0); } // the first

    // After a lost connection: all that are still held. Throws when another station was faster.
    static void TakeAllAgain();

private:
    explicit TableLock(const QStringList &names);
    void Drop();

    QStringList names_; // empty: moved away
};
