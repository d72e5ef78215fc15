#pragma once

#include <QStringList>

#include <functional>
#include <memory>

class QSocketNotifier;

// One running program of its name in the suite's folder. The lock goes with the process, however that ends;
// another copy of the suite has locks of its own.
class SingleInstance {
public:
    explicit SingleInstance(const QString &program); // its path from the folder of the running program
    ~SingleInstance();
    SingleInstance(const SingleInstance &) = delete;

    bool IsFirst() const { return first_; }
    static bool Runs(const QString &program);

    // What a later start of the program is for, it tells the first one.
    void Hear(std::function<void(const QStringList &words)> act);
    static void Tell(const QString &program, const QStringList &words = {});

private:
    int socket_;
    std::unique_ptr<QSocketNotifier> heard_;
    bool first_;
};
