/*
 * Checks the Chinese wording of amounts and the announcement made from it. SpeakAmount plays
 * recordings from the MEDIA folder through aplay; the test puts a script of that name first in
 * PATH and reads what it wrote down. Both PATH and the program folder are global, so they are set
 * back at the end.
 */
#include "devices/speech.h"

#include "core/settings.h"

#include <QDir>
#include <QTemporaryDir>
#include <QTest>

#include <gtest/gtest.h>

TEST(Speech, AmountsReadAsOnCheques)
{
    struct Case {
        const char *amount, *text;
    };
    // Parts below a fen are cut off, not rounded: 99.999 ends in 玖分. A gap of several zeros is
    // read as one 零, as in 1001, and 1001000 has none at all.
    for (const Case &c : {
             Case{"0", "零元"},
             Case{"0.001", "零元"},
             Case{"0.05", "伍分"},
             Case{"0.50", "伍角"},
             Case{"3.04", "叁元零肆分"},
             Case{"12.34", "壹拾贰元叁角肆分"},
             Case{"99.999", "玖拾玖元玖角玖分"},
             Case{"105.07", "壹佰零伍元零柒分"},
             Case{"1001", "壹仟零壹元"},
             Case{"10010", "壹万零壹拾元"},
             Case{"100010", "壹拾万零壹拾元"},
             Case{"1001000", "壹佰万壹仟元"},
             Case{"10000001", "壹仟万零壹元"},
             Case{"120000000", "壹亿贰仟万元"},
             Case{"100010000", "壹亿零壹万元"},
             Case{"1000000000001", "壹万亿零壹元"},
             Case{"-12.50", "负壹拾贰元伍角"},
         })
        EXPECT_EQ(AmountToChinese(Money(c.amount)), c.text) << c.amount;
}

// A player in the loudspeaker's place writes down what it is to play, and takes very long over it.
TEST(Speech, ANewAnnouncementEndsTheOneBefore)
{
    const QTemporaryDir folder;
    const QByteArray path = qgetenv("PATH");
    const auto write = [&](const QString &name, const QByteArray &text) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write(text) == text.size());
        // The player is run as a program, so it needs the right to execute.
        file.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    };
    // Notes the arguments without their folders, then sleeps. With exec the sleep takes over the
    // script's own process, so ending the player ends the sleep too.
    write("aplay", "#!/bin/sh\nfor file; do printf '%s ' \"${file##*/}\"; done >> '" +
                       folder.filePath("played").toUtf8() + "'\nexec sleep 60\n");
    ASSERT_TRUE(QDir(folder.path()).mkdir("MEDIA"));
    for (const char *recording : {"总计.WAV", "贰.wav", "拾.wav", "元.wav"})
        write("MEDIA/" + QString(recording), "sound");
    SetProgramFolder(folder.path());
    // The old PATH stays behind the folder, because the script itself needs sleep.
    qputenv("PATH", folder.path().toUtf8() + ":" + path);

    const auto played = [&] {
        QFile file(folder.filePath("played"));
        return file.open(QFile::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
    };
    SpeakAmount(Money("20"));
    EXPECT_TRUE(QTest::qWaitFor([&] { return played() == "-q 总计.WAV 贰.wav 拾.wav 元.wav "; }))
        << played().toStdString();
    SpeakAmount(Money("2"));
    // qWaitFor gives up after five seconds, long before the first player's minute is over. An
    // announcement that waited its turn would fail here.
    EXPECT_TRUE(QTest::qWaitFor([&] { return played().endsWith("-q 总计.WAV 贰.wav 元.wav "); }))
        << played().toStdString();

    // Set back before the last call, so that this one can't start the script again.
    qputenv("PATH", path);
    SpeakAmount({}); // nobody listens to the long one any more
    SetProgramFolder({});
}
