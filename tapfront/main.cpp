/*
 * Starts the touch-screen program: it describes file name, caption, profile, login and main window
 * in a FrontProgram and lets that run, with RunProgram wrapped around it.
 */
#include "screens/front/front_program.h"
#include "tapfront/shell/tflogin.h"
#include "tapfront/tfmain.h"
#include "ui/program/program_start.h"

static int Run(int argc, char **argv)
{
    using namespace tapfront;
    // Login and window are given as functions, so neither dialog nor window is made here.
    const FrontProgram program{
        .file = "tapfront",
        .name = "餐饮触摸屏",
        .profile = touchFront,
        .isForFingers = true,
        .logIn = [] { return tflogin(tflogin::Start).exec() == QDialog::Accepted; },
        .makeWindow = [](tdm &dm) { return std::make_unique<TFmain>(dm); },
    };
    return program.Run(argc, argv);
}

int main(int argc, char **argv) { return RunProgram(argc, argv, Run); }
