/*
 * Checks how long a popup menu lives: it must still exist while its chosen command runs, even
 * through a nested dialog, and be gone some time after that.
 */
#include "ui/forms/popup_menu.h"

#include "tests/support/hands.h"
#include "ui/forms/tfbaseform.h"

#include <QPointer>
#include <QtTest/QTest>

#include <gtest/gtest.h>

TEST(PopupMenu, OutlivesItsCommandAndNoLonger)
{
    QWidget map;
    QPointer<PopupMenu> shown;
    bool wasThere = false;
    OfferMenu(map, [&](PopupMenu &menu) {
        shown = &menu;
        menu.Add(
            "结账", [] {}, false);
        menu.AddMenu("更多").Add("宾客预付", [&] {
            TFbaseform("宾客预付").exec();
            // Runs deletions already queued by deleteLater, so a menu that had queued its own too
            // early would be gone here.
            QApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
            wasThere = shown;
        });
    });
    RightClick(map);
    EXPECT_EQ(CloseMenu(), QStringList{"更多"});

    WhenShown<TFbaseform>([](TFbaseform &dialog) { Press(dialog, Qt::Key_Escape); });
    ClickInMenu(map, "宾客预付");
    EXPECT_TRUE(wasThere);
    EXPECT_TRUE(QTest::qWaitFor([&] { return !shown; }));
}
