#pragma once

#include "core/connection.h"

class QWidget;

// How memberhall, bookings and stockroom start and end.
struct MemberProgram {
    QString file;      // of the program
    QString module;    // its name in the title, the log and the list of who is online
    QString nameInLog; // of the software
    LoginWay way;
    bool logsPoint; // its log rows name the operating point that started it

    // All of main(): one instance, the connection, the login. `start` then makes and shows the main window; null ends
    // the program.
    int Run(int argc, char **argv, const std::function<std::unique_ptr<QWidget>()> &start) const;

    // Takes the operator whom a front desk has handed over, else asks who he is; false when he gives up.
    bool LogIn() const;
    QString Title() const;
    bool MayEnd() const; // for the main window's closing: asks, and logs that the operator leaves

    // In a front desk: starts the program for the operator who is logged in here, or says that it isn't installed.
    void StartWithOperator() const;
};

extern const MemberProgram memberhallProgram, bookingsProgram, stockroomProgram;
