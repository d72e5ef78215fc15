/*
 * Checks the sources of the help book without starting a program: links against files, quoted
 * captions against the program code, and the built book against the present pages. Paths are
 * relative to the help folder, also those of the documents outside it.
 */
#include <QCryptographicHash>
#include <QDirIterator>

#include <gtest/gtest.h>

namespace {

const QDir help(SOURCE_FOLDER "/help");
const QStringList documents = {"../docs/running.md", "../docs/branches.md", "../docs/extras.md"};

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

// Returns what the first group of the pattern matched, sorted and without repeats, so a target
// linked twice counts once.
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
    QStringList chapters = Pages() + documents;
    chapters.removeOne("index.md");
    // Comparing whole lists works both ways: a link without its file fails, and so does a chapter
    // or picture without a link.
    EXPECT_EQ(Joined(Found({"index.md"}, link)), Joined(chapters));
    EXPECT_EQ(Joined(Found(Pages(), link)), Joined(chapters + Pictures()));
}

TEST(HelpBook, WhatItQuotesStandsInThePrograms)
{
    QString code;
    for (const char *folder : {"core", "rules", "ui", "screens", "frontdesk", "tapfront", "memberhall", "bookings",
                               "stockroom", "dbwarden", "dbrelay", "chipwriter"})
        for (QDirIterator file(help.filePath("../") + folder, {"*.cpp", "*.h"}, QDir::Files,
                               QDirIterator::Subdirectories);
             file.hasNext();)
            code += Read(file.next());
    // A caption has to stand in the code word for word; one put together from pieces at run time
    // would not be found.
    for (const QString &caption : Found(Pages(), "“(.*?)”"))
        EXPECT_TRUE(code.contains(caption)) << caption.toStdString();
}

TEST(HelpBook, IsMadeFromThePagesAsTheyAreNow)
{
    QCryptographicHash sources(QCryptographicHash::Sha1);
    // The order decides the hash: the index, its pages as linked, then the pictures. The builder
    // of the book has to follow the same order.
    QStringList pages = {"index.md"};
    for (const QRegularExpressionMatch &link :
         QRegularExpression(R"(\]\((.*?\.md)\))").globalMatch(QString(Read(help.filePath("index.md")))))
        pages << link.captured(1);
    for (const QString &file : pages + Pictures()) sources.addData(Read(help.filePath(file)));
    EXPECT_TRUE(Read(BUILD_FOLDER "/suite/book.chm").contains(sources.result().toHex())) << "run dev/help_book";
}
