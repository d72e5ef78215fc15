#pragma once

#include "core/error.h"

class tdm;

// Who sits at a table and who looks after them.
struct Registration {
    int guests = 1;
    QString waiters; // staff numbers joined by ","
    QString manager; // staff number of the marketing manager
    QString note;
    bool orderNext = false; // "开台后，开始为宾客点菜"
};

// Something must be filled in first: the form puts the focus there.
enum class Missing { Guests, Waiters };
class Incomplete : public Error {
public:
    Incomplete(Missing what, const QString &text) : Error(text), what(what) {}
    const Missing what;
};

void CheckRegistration(tdm &dm, const Registration &guests);
void CheckWaiters(tdm &dm, const QString &waiters); // the house may want one at every opening
