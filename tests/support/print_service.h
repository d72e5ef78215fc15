#pragma once

#include <QProcess>
#include <QTemporaryDir>

// A print service of its own for one test. Programs find it through the environment.
class PrintService {
public:
    PrintService();
    ~PrintService();

    void AddQueue(const QString &name, const QString &device);             // "socket://127.0.0.1:9100"
    void Administer(const QString &program, const QStringList &arguments); // "cupsdisable" …

private:
    QTemporaryDir folder_;
    QProcess daemon_;
};
