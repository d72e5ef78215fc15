#pragma once

#include <QString>

// One running program of its name in the suite's folder. The lock goes with the process, however that ends;
// another copy of the suite has locks of its own.
class SingleInstance {
public:
    explicit SingleInstance(const QString &program); // its path from the folder of the running program
    ~SingleInstance();
    SingleInstance(const SingleInstance &) = delete;

    bool IsFirst() const { return first_; }
    static bool Runs(const QString &program);

private:
    int socket_;
    bool first_;
};
