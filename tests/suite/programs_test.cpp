/*
 * Tests the installed programs from outside, by their windows, their exit codes and whether an
 * instance still runs. InstalledSuite has both services up before each test.
 */
#include "core/single_instance.h"
#include "tests/suite/installed_suite.h"
#include "tests/support/eventually.h"

namespace {

// The front desk's buttons for its siblings stand side by side.
constexpr int barButtonWidth = 78;
// Measured within the front desk's window. With the width added each time, the clicks fall at 515,
// 593 and 671.
constexpr QPoint seventhBarButton{515, 70};

} // namespace

TEST_F(InstalledSuite, EveryProgramReachesItsMainWindowAndEndsCleanly)
{
    for (const Program &program : {frontdesk, tapfront, memberhall, bookings, stockroom, chipwriter}) {
        Start(program);
        ExpectCleanEnd(program);
    }
    // The services go last, in the reverse order of their start.
    ExpectCleanEnd(dbrelay);
    ExpectCleanEnd(dbwarden);
}

TEST_F(InstalledSuite, TheFrontDeskStartsItsSiblingsWithoutAnotherLogin)
{
    const RealScreen::Window desk = Start(frontdesk);
    QPoint button = seventhBarButton;
    for (const Program &sibling : {memberhall, bookings, stockroom}) {
        screen_.Click(desk, button);
        Leave(sibling);
        // The front desk started this one, so there is no QProcess to wait for.
        EXPECT_TRUE(Eventually([&] { return !SingleInstance::Runs(sibling.file); }));
        button.rx() += barButtonWidth;
    }

    // Covers the front desk, so that its second start has something to come in front of.
    Start(chipwriter);
    EXPECT_TRUE(Eventually([&] { return screen_.TitleInFront().contains(chipwriter.title); }));
    RunQuietly(folder_.filePath(frontdesk.file), {});
    EXPECT_TRUE(Eventually([&] { return screen_.TitleInFront().contains(frontdesk.title); })) << "started again";
    ExpectCleanEnd(frontdesk);
}

TEST_F(InstalledSuite, TheServicesMoveIntoATrayThatStartsAfterThem)
{
    QProcess tray;
    tray.setProcessEnvironment(screen_.Environment());
    tray.start("trayer", QStringList());
    for (const Program &service : {dbwarden, dbrelay})
        EXPECT_TRUE(Eventually([&] { return !screen_.Shows(service.title); })) << service.file.toStdString();
    tray.terminate();
    tray.waitForFinished();
}
