/*
 * Starts the stockroom program and gives it the main window, shown maximized.
 */
#include "screens/staff/member_program.h"
#include "stockroom/tfmain.h"

int main(int argc, char **argv)
{
    return stockroomProgram.Run(argc, argv, [] {
        auto window = std::make_unique<stockroom::TFmain>();
        window->showMaximized();
        return window;
    });
}
