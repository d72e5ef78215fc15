#pragma once

#include <QString>

#include <functional>
#include <memory>

// The folder of the running program, where the suite's settings files, sounds and templates are.
QString ProgramFolder();
void SetProgramFolder(const QString &folder); // for tests

// A GBK settings file that several programs read and write at the same time.
// A read sees what others wrote; a write changes one key and leaves every other line as it stands.
// Sections and keys ignore case and may hold any character. Threads may share it.
class Settings {
public:
    explicit Settings(const QString &fileName); // beside the program
    ~Settings();

    bool Exists() const;

    // A key that is present but empty is empty, not the default.
    QString Text(const QString &section, const QString &key, const QString &missing = {}) const;
    // `missing` too when it is no number.
    int Number(const QString &section, const QString &key, int missing = 0) const;
    bool Flag(const QString &section, const QString &key, bool missing = false) const; // any whole number but 0 is true
    QByteArray Bytes(const QString &section, const QString &key) const;                // as they stand in the file

    // These throw an Error when the file can't be written, or when GBK lacks a character.
    // In one line: line breaks are left out.
    void WriteText(const QString &section, const QString &key, const QString &value);
    void WriteNumber(const QString &section, const QString &key, int value);
    void WriteFlag(const QString &section, const QString &key, bool value);
    void WriteBytes(const QString &section, const QString &key, const QByteArray &value);
    void Remove(const QString &section, const QString &key);

    // For a form that saves many keys: all that `writes` does reaches the file at once, or none of it.
    void WriteTogether(const std::function<void()> &writes);

private:
    struct File;
    std::unique_ptr<File> file_;
};
