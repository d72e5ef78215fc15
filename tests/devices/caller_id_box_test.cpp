/*
 * Plays modems on serial cables and checks which commands they get and which numbers
 * CallerIdBox::Poll returns. InstallTelephone sets up the library with a list of ports,
 * CallerIdBox loads it, and the helpers poll until the expected calls or commands have arrived.
 * The last test replaces the library with functions of its own.
 */
#include "devices/caller_id_box.h"

#include "tests/support/eventually.h"
#include "tests/support/played_modem.h"
#include "tests/support/refusal.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

class CallerIdBoxTest : public testing::Test {
protected:
    CallerIdBoxTest() { SetProgramFolder(folder.path()); }
    ~CallerIdBoxTest() override { SetProgramFolder(before_); }

    static QStringList Calls(const CallerIdBox &box, int count)
    {
        QStringList numbers;
        // Each Poll returns only what is new, so the numbers are gathered over several polls.
        EXPECT_TRUE(Eventually([&] { return (numbers += box.Poll()).size() >= count; }));
        return numbers;
    }
    static bool Hears(const CallerIdBox &box, SerialCable &modem, const QByteArray &command)
    {
        QByteArray heard;
        return Eventually([&] {
            EXPECT_EQ(box.Poll(), QStringList());
            // The command may arrive in pieces. The comparison covers everything heard, so
            // additional bytes make it fail.
            return (heard += modem.Received()) == command;
        });
    }

    QTemporaryDir folder;

private:
    const QString before_ = ProgramFolder();
};

} // namespace

TEST_F(CallerIdBoxTest, TellsEachCallOnce)
{
    SerialCable first, second;
    // The middle port doesn't exist, yet it counts as a line and doesn't keep the third from
    // working.
    InstallTelephone({first.Port(), folder.filePath("missing"), second.Port()});
    const CallerIdBox box(CallerIdBox::Library());
    EXPECT_EQ(box.Lines(), 3);
    EXPECT_TRUE(Hears(box, first, "AT+VCID=1\r"));
    // A modem that refuses the first command is offered the other one.
    first.Send("\r\nERROR\r\n");
    EXPECT_TRUE(Hears(box, first, "AT#CID=1\r"));

    struct Case {
        QByteArray said;
        QStringList numbers;
    };
    for (const Case &c : {
             Case{"RING\r\nDATE = 0501\r\nNMBR = 13800138000\r\nRING\r\n", {"13800138000"}},
             Case{"NMBR=P\r\nNMBR = O\r\n", {"", ""}},
             Case{QByteArray(600, '\xfe') + QByteArray(3, '\0') + "NMBR=02112345678\xff\r", {"02112345678"}},
             Case{"NMBR = 12345678901234567890\r\n", {"1234567890123456"}},
             Case{"NMBR = 1\r\nNMBR = 139001", {"1"}}, // and half a line,
             Case{"39000\r\n", {"13900139000"}},       // whose rest comes later
         }) {
        second.Send(c.said);
        EXPECT_EQ(Calls(box, int(c.numbers.size())), c.numbers) << c.said.toStdString();
        EXPECT_EQ(box.Poll(), QStringList());
    }
}

TEST_F(CallerIdBoxTest, ListensAgainOnceTheModemIsBack)
{
    const QString plug = folder.filePath("modem");
    auto modem = std::make_unique<SerialCable>();
    // The box knows only the link's name, so another cable can later take the place of the first.
    QFile::link(modem->Port(), plug);
    InstallTelephone({plug});
    const CallerIdBox box(CallerIdBox::Library());
    EXPECT_TRUE(Hears(box, *modem, "AT+VCID=1\r"));

    QFile::remove(plug);
    modem.reset();
    EXPECT_EQ(box.Poll(), QStringList());

    SerialCable again;
    QFile::link(again.Port(), plug);
    // The new modem has not been set up, so it must get the command again from the same box.
    EXPECT_TRUE(Hears(box, again, "AT+VCID=1\r"));
    Ring(again, "555");
    EXPECT_EQ(Calls(box, 1), QStringList{"555"});
}

TEST_F(CallerIdBoxTest, TrustsNoLibrary)
{
    EXPECT_EQ(RefusalOf([] { CallerIdBox::Library(); }), "本机没有安装来电显示组件[Telephone]");

    const auto receive = [](int line, char *number) {
        // Copies 17 characters and no closing zero. Only the first 16 are used, and without the
        // line break they leave the 15 digits expected below.
        memcpy(number, "12\n45678901234567", 17); // without an end
        return line == 1 ? Telephone::SkipOtherLines : 7;
    };
    const CallerIdBox box({[] { return 0; }, [](int) { return 0; }, [] { return 3; }, receive});
    EXPECT_EQ(box.Poll(), QStringList{"124567890123456"});
}
