#pragma once

#include "rules/front_profile.h"

#include <functional>
#include <memory>

class FrontWindow;
class tdm;

// How the two front desks start.
struct FrontProgram {
    QString file; // of the program
    QString name; // in the debug window
    const FrontProfile &profile;
    bool isForFingers = false;
    std::function<bool()> logIn; // false when the operator gives up
    std::function<std::unique_ptr<FrontWindow>(tdm &dm)> makeWindow;

    int Run(int argc, char **argv) const; // one instance, the connection, the login, the main window
};
