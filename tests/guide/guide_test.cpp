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
    struct Search {
        QString words, page, place; // the first page, and what is marked there
    };
    for (const Search &search : std::initializer_list<Search>{
             {"充值", "会员和充值", "会员和充值"},
             {"cz", "会员和充值", "充值"}, // typed on a touch screen
             {"挂账", "挂账和回款", "挂账和回款"},
             {"发票", "结账", "开发票"},
             {"买单", "结账", "结账"},
             {"AA制", "结账", "一桌客人要分开付"},
             {"分开付款", "结账", "一桌客人要分开付"},
             {"忘记密码怎么办？", "遇到问题", "忘记密码"},
             {"密码忘了", "遇到问题", "忘记密码"},
         }) {
        Type(window, "search", search.words);
        Press(window, Qt::Key_Return);
        EXPECT_EQ(List().topLevelItem(0)->text(0).toStdString(), search.page.toStdString());
        EXPECT_EQ(window.findChild<QTextBrowser *>("page")->textCursor().selectedText().toStdString(),
                  search.place.toStdString());
    }
    SavePicture(window, "guide_search");
    Type(window, "search", "量子力学");
    EXPECT_EQ(List().topLevelItemCount(), 1);
}

TEST_F(GuideTest, TheIndexLeadsToItsWords)
{
    const QTreeWidgetItem *index = List().topLevelItem(List().topLevelItemCount() - 1);
    ASSERT_GT(index->childCount(), 50);
    for (int place = 0; place < index->childCount(); ++place) {
        List().setCurrentItem(index->child(place));
        EXPECT_TRUE(Shown().contains(index->child(place)->text(0).section(" → ", -1)))
            << index->child(place)->text(0).toStdString();
    }
}
