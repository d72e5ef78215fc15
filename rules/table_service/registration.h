#pragma once

#include <QString>

class tdm;

// Who sits at a table and who looks after them.
struct Registration {
    int guests = 1;
    QString waiters; // staff numbers joined by ","
    QString manager; // staff number of the marketing manager
    QString note;
    bool orderNext = false; // "开台后，开始为宾客点菜"
};

// Where a form must be looked at again. The operator has been told why; the form puts the focus there.
enum class Missing { Nothing, Guests, Waiters, Tables };

Missing CheckRegistration(tdm &dm, const Registration &guests);
bool WaiterIsMissing(tdm &dm, const QString &waiters); // the house may want one at every opening
