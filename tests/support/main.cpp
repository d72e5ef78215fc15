/*
 * Starts the test program: it prepares a screen, the application and the hands, then runs all
 * tests.
 */
#include "tests/support/hands.h"
#include "tests/support/test_screen.h"
#include "ui/forms/boxes.h"
#include "ui/templates/report_preview.h"
#include "ui/theme/theme.h"

#include <QTemporaryFile>

#include <gtest/gtest.h>

// Real windows without a screen: Qt plays one that is as large as a till's.
int main(int argc, char **argv)
{
    testing::InitGoogleTest(&argc, argv);
    QTemporaryFile screen;
    // A platform named in the environment wins over this one.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM") && screen.open()) {
        const QString layout =
            R"({"screens": [{"name": "till", "x": 0, "y": 0, "width": %1, "height": %2, "logicalDpi": 96, "dpr": 1}]})";
        screen.write(layout.arg(testScreen.width()).arg(testScreen.height()).toUtf8());
        screen.flush();
        // Must be set before the QApplication, which picks its platform and reads the file as it
        // is made.
        qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" + screen.fileName().toUtf8());
    }
    QApplication application(argc, argv);
    ApplyTheme(application);
    ShowReportsWith(ShowReport);
    // Its helpers are children of the application, so it must exist by now.
    WatchTests();
    return RUN_ALL_TESTS();
}
