/*
 * Asks for help in the windows of five programs and checks which page of the help book answers. A
 * shell script takes the place of the help viewer and leaves its arguments in a file; PageOf waits
 * for that file and has the book turn the arguments into a page name. The tests share this path
 * and differ in how they reach a window: directly, through commands or through tabs.
 */
#include "bookings/tfmain.h"
#include "dbrelay/relay_window.h"
#include "guide/book.h"
#include "memberhall/tfmain.h"
#include "rules/front_profile.h"
#include "screens/front/setup_pages.h"
#include "stockroom/menu_entries.h"
#include "stockroom/tfmain.h"
#include "tapfront/tfmain.h"
#include "tests/help/help_test.h"
#include "tests/support/eventually.h"

// F1 in each program, with a help viewer that notes what it is asked about.
class HelpKeyTest : public HelpTest {
protected:
    HelpKeyTest()
    {
        EXPECT_TRUE(QFile::copy(BUILD_FOLDER "/suite/book.chm", folder.filePath("book.chm")));
        // Each argument goes on a line of its own into "asking", which is renamed to "asked" when
        // complete, so PageOf cannot read half an answer. Both names are relative: the answer is
        // found only if the viewer is started with folder as its working directory.
        QFile viewer(folder.filePath("guide"));
        EXPECT_TRUE(viewer.open(QFile::WriteOnly));
        viewer.write("#!/bin/sh\nprintf '%s\\n' \"$@\" > asking && mv asking asked\n");
        viewer.close();
        viewer.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    }

    // The page that F1 opens.
    QString PageOf(QWidget &window, const std::function<void()> &ask = {})
    {
        QFile asked(folder.filePath("asked"));
        // An answer left by the window before would otherwise be opened at once and taken for this
        // one's.
        asked.remove();
        if (ask) ask();
        else Press(window, Qt::Key_F1);
        // Opening fails until the script has renamed its file, so it serves as the condition to
        // wait for.
        if (!Eventually([&] { return asked.open(QFile::ReadOnly); })) return "nothing";
        // Two arguments a and b arrive as two lines and split into "a", "b" and an empty last
        // entry, because the last line ends with a newline too.
        return Book(folder.filePath("book.chm")).PageAbout(QString(asked.readAll()).split('\n'));
    }
    void ExpectPage(QWidget &window, const QString &page)
    {
        EXPECT_EQ(PageOf(window).toStdString(), page.toStdString()) << window.windowTitle().toStdString();
    }
    // The name belongs to the whole process and outlasts a window or a test, so it is set anew
    // before each program's main window is built.
    static void BeProgram(const QString &name) { QCoreApplication::setApplicationName(name); }
};

TEST_F(HelpKeyTest, EveryMainWindowHasItsPage)
{
    BeProgram("frontdesk");
    dm.system.WriteNumber("viewstyle", "MainBorder", 2);
    TFmain desk(dm);
    desk.Open();
    Show(desk);
    ExpectPage(desk, "start.html");
    for (const char *entry : {"帮助文档", "TRHelp"})
        EXPECT_EQ(PageOf(desk, [&] { Click(desk, entry); }), "start.html") << entry;

    BeProgram("memberhall");
    memberhall::TFmain hall;
    Show(hall);
    ExpectPage(hall, "members.html");
    BeProgram("bookings");
    bookings::TFmain reception;
    Show(reception);
    ExpectPage(reception, "bookings.html");
    BeProgram("dbrelay");
    RelayWindow relay(dm);
    Show(relay);
    ExpectPage(relay, "services.html");
    BeProgram("tapfront");
    // Declared before the window, so it is in force while the window is built and until after it
    // is destroyed.
    const WorkingAs front{touchFront};
    tapfront::TFmain touch(dm);
    touch.Open();
    Show(touch);
    EXPECT_EQ(PageOf(touch, [&] { Click(touch, "帮助"); }), "touch.html");
}

TEST_F(HelpKeyTest, EveryCommandOfTheFrontDeskLeadsToItsOwn)
{
    BeProgram("frontdesk");
    dm.system.WriteNumber("viewstyle", "MainBorder", 2);
    TFmain desk(dm);
    desk.Open();
    Show(desk);
    // A command for a table needs a right click on that table first. The check is set up before
    // the command is clicked, because a modal window would hold the click until it is closed, and
    // the check itself closes it. "宾客结账" with "settling" at A3 thus expects settling.html.
    const auto expectPage = [&](const QString &command, const QString &page, const QString &table = {}) {
        if (!table.isEmpty()) Choose(desk, table, Qt::RightButton);
        InNextWindow([&](QWidget &window) {
            ExpectPage(window, page + ".html");
            window.close();
        });
        Click(desk, command);
    };
    for (const auto &[command, page] :
         std::initializer_list<std::pair<QString, QString>>{{"出品划菜", "serving"},
                                                            {"账单管理", "reversing"},
                                                            {"挂账回款", "debts"},
                                                            {"营业查询", "reports"},
                                                            {"交班管理", "handover"},
                                                            {"菜品沽清", "ordering"},
                                                            {"物品寄存", "belongings"},
                                                            {"便签记录", "reminders"},
                                                            {"事件提醒管理", "reminders"},
                                                            {"时价菜设置", "prices"},
                                                            {"数据清理", "clearing"},
                                                            {"系统日志", "reports"},
                                                            {"手动群发短信(会员)", "messages"}})
        expectPage(command, page);
    for (const auto &[command, page] : std::initializer_list<std::pair<QString, QString>>{{"点菜加单", "ordering"},
                                                                                          {"宾客结账", "settling"},
                                                                                          {"宾客预付", "opening"},
                                                                                          {"优惠预设", "settling"},
                                                                                          {"修改登记", "opening"},
                                                                                          {"增加(关联)餐台", "opening"},
                                                                                          {"复制账单", "ordering"}})
        expectPage(command, page, "A3");
    expectPage("宾客开台", "opening", "A1");
}

TEST_F(HelpKeyTest, EverySetupPageHasOneToo)
{
    BeProgram("frontdesk");
    dm.system.WriteNumber("viewstyle", "MainBorder", 2);
    TFmain desk(dm);
    desk.Open();
    Show(desk);
    // Runs during the click on 管理设置 below. The wizard's check is set up inside it, after the
    // pages, so that it waits for the wizard and not for the settings window.
    InNextWindow([this](QWidget &settings) {
        for (const SetupPageEntry &entry : SetupPages()) {
            Click(settings, entry.caption);
            // Only index.html is ruled out, so a page added to SetupPages() is covered without a
            // change here.
            EXPECT_NE(PageOf(settings), "index.html") << entry.caption.toStdString();
        }
        InNextWindow([this](QWidget &wizard) {
            ExpectPage(wizard, "setup.html");
            wizard.close();
        });
        Click(settings, "设置向导");
        settings.close();
    });
    Click(desk, "管理设置");
    InNextWindow([this](QWidget &station) {
        ExpectPage(station, "printers.html");
        station.close();
    });
    Click(desk, "前台设置");
}

TEST_F(HelpKeyTest, EveryFormOfTheStockRoomHasOne)
{
    BeProgram("stockroom");
    stockroom::TFmain room;
    Show(room);
    for (const stockroom::MenuPage &page : stockroom::MenuPages())
        for (const stockroom::MenuEntry &entry : page.entries) {
            // Serves both kinds of entry: a modal window is closed here, while the main window
            // with the form in a tab stays open.
            const auto look = [&](QWidget &form) {
                EXPECT_NE(PageOf(form), "index.html") << entry.caption.toStdString();
                if (form.isModal()) form.close();
            };
            // An entry without a form name opens a window of its own during the clicks, so its
            // check must be waiting before them.
            if (entry.formName.isEmpty()) InNextWindow(look);
            Click(room, "功能导航窗口");
            Click(*room.Tabs().widget(0), page.caption);
            Click(*room.Tabs().widget(0), entry.caption);
            QApplication::processEvents();
            if (entry.formName.isEmpty()) continue;
            look(room);
            room.Tabs().Current()->reject();
        }
}
