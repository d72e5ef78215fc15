#pragma once

#include "core/money.h"

#include <QFile>
#include <QStringList>

#include <map>

// What a deed leaves in the database: how much of each of the things that the witness watches.
using Traces = std::map<QString, Money>;

// One thing that an operator set out to do, as he saw it.
struct Deed {
    enum End { Unknown, Saved, Refused, NothingToDo }; // unknown: his station was killed before it answered

    QString kind;
    Traces traces;
    End end = Unknown;
    QStringList heard;
};

// The file in which all stations note their deeds. Each line is written at once: a kill can spoil only the one under
// way.
class Journal {
public:
    explicit Journal(const QString &folder);

    void Note(const QString &id, const Deed &deed); // as it stands now
    void ReadOn();                                  // what was noted since

    std::map<QString, Deed> deeds;
    int saved = 0;

private:
    QFile writing_, reading_;
    QByteArray unread_;
};
