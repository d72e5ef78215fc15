/*
 * Starts the member program and hands it the maximized main window to run with.
 */
#include "memberhall/tfmain.h"
#include "screens/staff/member_program.h"

int main(int argc, char **argv)
{
    return memberhallProgram.Run(argc, argv, [] {
        auto window = std::make_unique<memberhall::TFmain>();
        window->showMaximized();
        return window;
    });
}
