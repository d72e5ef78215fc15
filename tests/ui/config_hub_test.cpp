/*
 * Checks that a notice reaches the hub above the page that sends it, even through a panel between
 * them, and that a page elsewhere stays unheard.
 */
#include "ui/config_hub.h"

#include <QWidget>

#include <gtest/gtest.h>

TEST(ConfigHub, HearsOnlyOfItsOwnPages)
{
    struct Hub : QWidget, ConfigHub {
        void ShowHelp(const QStringList &lines) override { shown = lines; }
        QStringList shown;
    } hub;
    QWidget panel(&hub), page(&panel), alone;
    NotifyConfigHub(alone, {"[别处]说明："});
    EXPECT_TRUE(hub.shown.isEmpty());
    NotifyConfigHub(page, {"[就餐时段]说明：", "…"});
    EXPECT_EQ(hub.shown.first(), "[就餐时段]说明：");
}
