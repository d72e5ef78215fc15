/*
 * Tests the guide window against the built book: the page opened for a given window, the search,
 * the quality of its answers and the index. Most tests type or select in the window and read the
 * page and list back; the one with everyday questions asks the Book directly and judges the
 * ranking of its findings.
 */
#include "core/settings.h"
#include "guide/guide_window.h"
#include "tests/support/hands.h"

#include <QCoreApplication>
#include <QTextBlock>
#include <QTreeWidget>

#include <gtest/gtest.h>

#include <map>
#include <ranges>
#include <set>

class GuideTest : public testing::Test {
protected:
    GuideTest() : window(book)
    {
        window.show();
        // The names are tried in turn. The first has no page, so the second decides and the
        // handover page opens; the third isn't reached.
        window.ShowAbout({"这个窗口没有说明", "操作员交班", "frontdesk"});
    }
    QString Shown() const { return window.findChild<QTextBrowser *>("page")->toPlainText(); }
    QTreeWidget &List() const { return *window.findChild<QTreeWidget *>("list"); }

    // Must be declared before the window: members are built in this order, and the window is
    // constructed from the book.
    const Book book{QCoreApplication::applicationDirPath() + "/../suite/book.chm"};
    GuideWindow window;
};

TEST_F(GuideTest, OpensThePageAboutTheWindowInFront)
{
    EXPECT_TRUE(Shown().startsWith("交班")) << Shown().left(40).toStdString();
    SavePicture(window, "guide");
    // When no name is known, the guide falls back to its opening page.
    window.ShowAbout({"什么也不是"});
    EXPECT_TRUE(Shown().startsWith("软件使用指南"));
}

TEST_F(GuideTest, FindsWhatGuestsAndWaitersCallIt)
{
    struct Search {
        QString words, page, place; // the first page, and what is marked there
    };
    // The searches cover several ways of asking: the words of a heading, pinyin initials ("cz" for
    // 充值), other names for the same thing (买单 for 结账) and whole questions with a question mark.
    // The expected place is often a heading that doesn't contain the words typed, as with 送货,
    // which leads to 进货.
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
             {"有券怎么用？", "结账", "其它付款方式"},
             {"送货", "入库和出库", "进货"}, // which the paragraph above it mentions
         }) {
        Type(window, "search", search.words);
        Press(window, Qt::Key_Return);
        EXPECT_EQ(List().topLevelItem(0)->text(0).toStdString(), search.page.toStdString());
        const QTextCursor marked = window.findChild<QTextBrowser *>("page")->textCursor();
        EXPECT_EQ(marked.selectedText().toStdString(), search.place.toStdString());
        // The selection must equal the whole text of its block, so the complete heading is marked
        // and not just the word that matched. For 发票 that is 开发票.
        EXPECT_EQ(marked.block().text().toStdString(), search.place.toStdString());
    }
    SavePicture(window, "guide_search");
    Type(window, "search", "量子力学");
    EXPECT_EQ(List().topLevelItemCount(), 1);
}

// Nobody has read the page before he asks: three of four questions of each role find it among the first three.
TEST_F(GuideTest, AnswersQuestionsInEverydayWords)
{
    using Questions = std::vector<std::pair<const char *, const char *>>; // and the page that answers
    // Each role is measured by itself, so good answers for one can't hide poor ones for another. A
    // new question needs the name of its page without the ending, which is added below: "tables"
    // becomes "tables.html".
    for (const auto &[role, questions] : std::map<std::string, Questions>{
             {"waiters",
              {{"客人要换张大桌", "tables"},
               {"两桌客人想坐一起", "tables"},
               {"菜上错了桌", "tables"},
               {"客人在催菜", "ordering"},
               {"鱼按斤卖怎么点", "prices"},
               {"点错了想退掉", "returns"},
               {"不要辣怎么告诉厨房", "ordering"},
               {"送客人一盘水果", "returns"},
               {"客人走了桌子还显示有人", "opening"},
               {"凉菜先上，热菜等一会", "ordering"},
               {"今天没有虾了", "ordering"},
               {"纸巾和餐具怎么收钱", "setup"},
               {"客人说他订过位", "opening"}}},
             {"cashiers",
              {{"一半微信一半现金", "settling"},
               {"结错账了要重来", "reversing"},
               {"零头抹掉", "settling"},
               {"小票打不出来", "trouble"},
               {"公司签单月底结", "debts"},
               {"会员卡丢了", "members"},
               {"充错钱了", "members"},
               {"下班前对钱", "handover"},
               {"打八折要经理来按", "settling"},
               {"客人要开票", "settling"},
               {"再打一张小票", "reversing"},
               {"客人没付钱跑了", "settling"},
               {"代金券抵五十", "settling"},
               {"客人押金没用完", "opening"}}},
             {"storekeepers",
              {{"供应商送货来了", "stock"},   {"菜烂了要扔掉", "stock"},           {"月底点货", "counting"},
               {"厨房来领料", "stock"},       {"货快没了提醒我", "stock"},         {"欠供应商多少钱", "stock"},
               {"怎么付货款", "stock"},       {"送来的肉不新鲜", "stock"},         {"吧台的酒搬到二楼", "stock"},
               {"进价填错了", "stock"},       {"一份宫保鸡丁用多少鸡肉", "stock"}, {"数量对不上", "counting"},
               {"换了一家供货商", "stock"},   {"上周进了多少大米", "stock"},       {"刚开业，仓库里已经有货", "stock"},
               {"单子开错了怎么改", "stock"}, {"明天要买什么", "stock"},           {"杯子打碎了", "stock"},
               {"供应商多送了两瓶", "stock"}, {"仓库里的货值多少钱", "stock"}}},
             {"owners",
              {{"今天卖了多少", "reports"},
               {"服务员提成怎么算", "reports"},
               {"换电脑了数据怎么搬", "running"},
               {"怎么防止收银员做手脚", "reports"},
               {"新来的员工要个账号", "setup"},
               {"过年要涨价", "setup"},
               {"分店的会员能不能通用", "branches"},
               {"中午有特价", "prices"},
               {"菜单上加一道新菜", "setup"},
               {"哪些菜卖不动", "reports"},
               {"有人偷偷删了单", "reports"},
               {"过了十二点算哪一天", "reports"},
               {"每个月花多少钱买菜", "stock"}}},
             {"newcomers",
              {{"改价钱", "setup"},
               {"早点只在早上卖", "setup"},
               {"自助小料按人收", "setup"},
               {"收银员要勾哪些权限", "setup"},
               {"两批客人合坐一张大桌", "setup"},
               {"经理看不了报表", "trouble"},
               {"打印机搬了地方", "printers"},
               {"昨天卖完的菜今天又有了", "ordering"},
               {"昨天的账单收错了", "reversing"}}},
         }) {
        std::string missed;
        size_t answered = 0;
        for (const auto &[question, page] : questions) {
            const auto isAbout = [file = page + QString(".html")](const auto &found) {
                return found.page->file == file;
            };
            const auto findings = book.Find(question);
            // A page counts when it is among the first three findings, at whatever place in it.
            // With fewer than three findings, take simply stops earlier, and an empty result
            // counts as missed.
            if (std::ranges::any_of(findings | std::views::take(3), isAbout)) ++answered;
            else missed += std::string(question) + ' ';
        }
        // Multiplying both sides keeps the three quarters exact without fractions. Of the 13
        // waiters' questions 10 must be answered, since 40 is at least 39, while 9 would give 36
        // and fail. The message lists the missed ones, also those within the allowance.
        EXPECT_GE(answered * 4, questions.size() * 3) << role << " didn't find: " << missed;
    }
}

TEST_F(GuideTest, TheIndexLeadsToItsWords)
{
    // The index is the last entry at the top level of the list, after the pages.
    const QTreeWidgetItem *index = List().topLevelItem(List().topLevelItemCount() - 1);
    // Without this check an empty index would pass, as the loop below would have nothing to do.
    ASSERT_GT(index->childCount(), 50);
    std::set<QString> seen; // each heading has many names
    for (int place = 0; place < index->childCount(); ++place) {
        // An entry reads "name → heading", and section with -1 takes the part after the last
        // arrow, or the whole text if there is none. A heading already seen is skipped, so of its
        // many names the first one is tried.
        if (!seen.insert(index->child(place)->text(0).section(" → ", -1)).second) continue;
        // Selecting the entry is enough to load the page, which must then contain the heading.
        List().setCurrentItem(index->child(place));
        EXPECT_TRUE(Shown().contains(index->child(place)->text(0).section(" → ", -1)))
            << index->child(place)->text(0).toStdString();
    }
}
