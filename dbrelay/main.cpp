/*
 * Starts the program in one of two ways. With --prepare it readies the database without a window,
 * prints the steps and ends with 0 or 1. Otherwise the first instance shows the preparation
 * window, whose onReady connects the data module and opens the relay window; a later instance only
 * notifies the first and ends.
 */
#include "core/debug_log.h"
#include "core/single_instance.h"
#include "core/system_log.h"
#include "dbrelay/preparation.h"
#include "dbrelay/preparation_window.h"
#include "dbrelay/relay_window.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/program/log_keeper.h"
#include "ui/program/program_start.h"
#include "ui/theme/theme.h"

#include <QApplication>

#include <cstdio>
#include <malloc.h>

namespace {

// For scripts: without a window or a screen.
int Prepare(bool demonstration)
{
    const auto print = [](FILE *stream, const QString &text) {
        fprintf(stream, "%s\n", qUtf8Printable(text));
        // Output into a pipe is buffered in blocks; the flush lets a script see each step as it
        // happens.
        fflush(stream);
    };
    try {
        const QString toDo = Preparation([&](const QString &step) { print(stdout, step); }).Run(demonstration);
        print(stdout, "数据库已就绪。" + toDo);
        return 0;
    } catch (const std::exception &error) {
        DebugLog(error.what());
        print(stderr, QString::fromUtf8(error.what()));
        return 1;
    }
}

// Prepares the database, and then stays for the branches and the queued messages.
int Serve(SingleInstance &instance)
{
    // Locals are destroyed in reverse order: the relay window goes before the data module it uses,
    // and that before its prompts.
    BoxPrompts prompts;
    std::unique_ptr<tdm> dm;
    std::unique_ptr<RelayWindow> relay;
    PreparationWindow preparation;
    bool isReady = false;
    preparation.onReady = [&] {
        // Set before connecting, so that the preparation window's finishing from now on doesn't
        // end the program with 1.
        isReady = true;
        ShowErrorsOf([&] {
            dm = ConnectDataModule(prompts);
            NameSoftwareInLog("数据服务程序");
            if (dm) relay = std::make_unique<RelayWindow>(*dm);
        });
        // Empty after an error and also when ConnectDataModule gave nothing.
        if (!relay) return QApplication::exit(1);
        relay->onExit = [] { QApplication::exit(0); };
        relay->Open();
    };
    QObject::connect(&preparation, &QDialog::finished, [&] {
        if (!isReady) QApplication::exit(1);
    });
    instance.Hear([&](const QStringList &) {
        if (relay) relay->ShowWindow();
        else preparation.activateWindow();
    });
    // Otherwise the closing of the preparation window could end the program while no other window
    // is visible.
    QApplication::setQuitOnLastWindowClosed(false);
    preparation.show();
    return QApplication::exec();
}

} // namespace

int main(int argc, char **argv)
{
    const QStringList options(argv + 1, argv + argc);
    if (options.contains("--prepare")) {
        QCoreApplication application(argc, argv);
        const LogKeeper log;
        return Prepare(options.contains("--demonstration"));
    }

    mallopt(M_MMAP_THRESHOLD, 1 << 20); // what branches' long texts and answers took goes back to the system
    QApplication application(argc, argv);
    application.setApplicationName("dbrelay");
    ApplyTheme(application);
    SingleInstance instance("dbrelay");
    if (!instance.IsFirst()) {
        SingleInstance::Tell("dbrelay");
        return 0;
    }
    const LogKeeper log;
    return Serve(instance);
}
