#include "tests/frontdesk/front_desk_test.h"

#include <QCryptographicHash>
#include <QDesktopServices>
#include <QDirIterator>
#include <QTextBrowser>

namespace {

const QDir help(SOURCE_FOLDER "/help");

QByteArray Read(const QString &path)
{
    QFile file(path);
    EXPECT_TRUE(file.open(QFile::ReadOnly)) << path.toStdString();
    return file.readAll();
}

QStringList Pages() { return help.entryList({"*.md"}); }

QStringList Pictures()
{
    QStringList pictures;
    for (const QString &name : QDir(help.filePath("pictures")).entryList(QDir::Files)) pictures << "pictures/" + name;
    return pictures;
}

QStringList Found(const QStringList &pages, const QString &pattern)
{
    QStringList found;
    for (const QString &page : pages)
        for (const QRegularExpressionMatch &match :
             QRegularExpression(pattern).globalMatch(QString(Read(help.filePath(page)))))
            found << match.captured(1);
    found.removeDuplicates();
    found.sort();
    return found;
}

std::string Joined(QStringList names)
{
    names.sort();
    return names.join(' ').toStdString();
}

} // namespace

TEST(HelpBook, EachLinkLeadsSomewhereAndNothingIsLeftOver)
{
    const QString link = R"(\]\((.*?)\))";
    QStringList chapters = Pages();
    chapters.removeOne("index.md");
    EXPECT_EQ(Joined(Found({"index.md"}, link)), Joined(chapters));
    EXPECT_EQ(Joined(Found(Pages(), link)), Joined(chapters + Pictures()));
}

TEST(HelpBook, WhatItQuotesStandsInThePrograms)
{
    QString code;
    for (const char *folder :
         {"core", "rules", "ui", "screens", "frontdesk", "tapfront", "memberhall", "bookings", "stockroom", "dbwarden"})
        for (QDirIterator file(help.filePath("../") + folder, {"*.cpp", "*.h"}, QDir::Files,
                               QDirIterator::Subdirectories);
             file.hasNext();)
            code += Read(file.next());
    for (const QString &caption : Found(Pages(), "“(.*?)”"))
        EXPECT_TRUE(code.contains(caption)) << caption.toStdString();
}

TEST(HelpBook, IsMadeFromThePagesAsTheyAreNow)
{
    QCryptographicHash sources(QCryptographicHash::Sha1);
    for (const QString &file : Pages() + Pictures()) sources.addData(Read(help.filePath(file)));
    EXPECT_TRUE(Read(BUILD_FOLDER "/suite/book.chm").contains(sources.result().toHex())) << "run dev/help_book";
}

using HelpBookEntriesTest = FrontDeskTest;

TEST_F(HelpBookEntriesTest, EachOneOpensTheBook)
{
    ASSERT_TRUE(QFile::copy(help.filePath("book.chm"), folder.filePath("book.chm")));
    QTextBrowser desktop; // anything with a slot that takes a URL
    QDesktopServices::setUrlHandler("file", &desktop, "setSource");
    const auto opened = [&] {
        const bool isBook = desktop.source() == QUrl::fromLocalFile(folder.filePath("book.chm"));
        desktop.setSource(QUrl::fromLocalFile(help.filePath("index.md")));
        return isBook;
    };

    Press(Main(), Qt::Key_F1);
    EXPECT_TRUE(opened());
    for (const char *entry : {"帮助文档", "TRHelp"}) {
        Click(Main(), entry);
        EXPECT_TRUE(opened()) << entry;
    }
    WhenShown<QDialog>([](QDialog &settings) {
        WhenShown<QDialog>([](QDialog &wizard) {
            Click(wizard, "打开帮助文档");
            wizard.reject();
        });
        Click(settings, "设置向导");
        settings.reject();
    });
    Click(Main(), "管理设置");
    EXPECT_TRUE(opened()) << "from the wizard";
    QDesktopServices::unsetUrlHandler("file");
}
