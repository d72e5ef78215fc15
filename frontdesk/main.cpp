#include "frontdesk/tflogin.h"
#include "frontdesk/tfmain.h"
#include "screens/front/front_program.h"
#include "ui/program/program_start.h"

static int Run(int argc, char **argv)
{
    const FrontProgram program{
        .file = "frontdesk",
        .name = "餐饮前台营业",
        .profile = desktopFront,
        .logIn = [] { return tflogin(Login::Occasion::Start).exec() == QDialog::Accepted; },
        .makeWindow = [](tdm &dm) { return std::make_unique<TFmain>(dm); },
    };
    return program.Run(argc, argv);
}

int main(int argc, char **argv) { return RunProgram(argc, argv, Run); }
