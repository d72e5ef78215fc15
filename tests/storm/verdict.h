#pragma once

#include "tests/storm/witness.h"

// The figures of a storm, and what it has found.
class Verdict {
public:
    void Add(const QString &findings); // one a line
    // What was reported as saved is there once, what was refused left nothing, and the rest is there whole or not at
    // all.
    void Compare(const std::map<QString, Deed> &deeds, std::map<QString, Witness::Seen> seen);
    void ReadServerLog(const QString &log); // no statement has failed, and none has met a deadlock

    bool Print() const; // true when nothing was found

private:
    struct Figures {
        int saved = 0, refused = 0;
        int killedAfterCommit = 0, killedBefore = 0;
    };

    std::map<QString, Figures> figures_; // by kind of work
    QStringList findings_;
};
