/*
 * Runs the bookings program with a function that builds its maximized main window.
 */
#include "bookings/tfmain.h"
#include "screens/staff/member_program.h"

int main(int argc, char **argv)
{
    return bookingsProgram.Run(argc, argv, [] {
        auto window = std::make_unique<bookings::TFmain>();
        window->showMaximized();
        return window;
    });
}
