#include "core/settings.h"
#include "guide/guide_window.h"
#include "tests/support/hands.h"

#include <QCoreApplication>
#include <QTreeWidget>

#include <gtest/gtest.h>

class GuideTest : public testing::Test {
protected:
    GuideTest() : window(book)
    {
        window.show();
        window.ShowAbout({"这个窗口没有说明", "操作员交班", "frontdesk"});
    }
    QString Shown() const { return window.findChild<QTextBrowser *>("page")->toPlainText(); }
    QTreeWidget &List() const { return *window.findChild<QTreeWidget *>("list"); }

    const Book book{QCoreApplication::applicationDirPath() + "/../suite/book.chm"};
    GuideWindow window;
};

TEST_F(GuideTest, OpensThePageAboutTheWindowInFront)
{
    EXPECT_TRUE(Shown().startsWith("交班")) << Shown().left(40).toStdString();
    SavePicture(window, "guide");
    window.ShowAbout({"什么也不是"});
    EXPECT_TRUE(Shown().startsWith("软件使用指南"));
}

TEST_F(GuideTest, FindsWhatGuestsAndWaitersCallIt)
{
    for (const char *words : {"充值", "挂账", "发票", "外卖", "抹零", "分开付", "忘记密码", "挂失的卡找到了"}) {
        Type(window, "search", words);
        Press(window, Qt::Key_Return);
        EXPECT_TRUE(Shown().contains(words)) << words;
        ASSERT_GT(List().topLevelItem(0)->childCount(), 0) << words;
        const QTreeWidgetItem *line = List().topLevelItem(0)->child(0);
        List().setCurrentItem(const_cast<QTreeWidgetItem *>(line));
        EXPECT_EQ(window.findChild<QTextBrowser *>("page")->textCursor().selectedText().toStdString(),
                  line->text(0).toStdString());
    }
    SavePicture(window, "guide_search");
    Type(window, "search", "cz");
    Press(window, Qt::Key_Return);
    EXPECT_TRUE(Shown().contains("充值")) << "typed on a touch screen";
    Type(window, "search", "量子力学");
    EXPECT_EQ(List().topLevelItemCount(), 1);
}

TEST_F(GuideTest, TheIndexLeadsToItsWords)
{
    const QTreeWidgetItem *index = List().topLevelItem(List().topLevelItemCount() - 1);
    ASSERT_GT(index->childCount(), 50);
    for (int place = 0; place < index->childCount(); ++place) {
        List().setCurrentItem(index->child(place));
        EXPECT_TRUE(Shown().contains(index->child(place)->text(0))) << index->child(place)->text(0).toStdString();
    }
}
