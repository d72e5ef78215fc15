/*
 * Checks how passwords are kept: a digest for typed ones, a keyed scrambling for text in the INI
 * file, and a protected form for other secrets. Scrambling and protection both depend on the
 * KeyPhrase entry in DataServer.ini, so the tests point the program folder at a temporary one and
 * write that entry there.
 */
#include "core/secrets.h"

#include "core/settings.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <set>

TEST(Secrets, DigestIsOverGbkBytes)
{
    struct Case {
        const char *typed, *digest;
    };
    for (const Case &c : {
             Case{"", "d41d8cd98f00b204e9800998ecf8427e"},
             Case{" 123456 ", "e10adc3949ba59abbe56e057f20f883e"},
             Case{"密码", "d2293e30f0c964c5f6242486aa8a483c"},
         })
        EXPECT_EQ(PasswordDigest(c.typed).toStdString(), c.digest) << c.typed;
}

TEST(Secrets, ScrambledTextsSurviveTheFileUnderEveryPhrase)
{
    const QTemporaryDir folder;
    SetProgramFolder(folder.path());
    QByteArray password;
    // Keys from 0x01 to 0x0F change just the low four bits in an xor, so a byte of 0x20 or above
    // stays in that range: 0x2D xor 0x07 is 0x2A. None can turn into a line break, which would end
    // the INI value.
    for (int byte = 0x20; byte < 0x100; ++byte) password += char(byte);

    std::set<char> keys{ScramblerKey()}; // no file: the empty phrase
    Settings file("DataServer.ini");
    file.WriteText("DataServer", "KeyPhrase", "");
    EXPECT_TRUE(keys.contains(ScramblerKey()));
    for (int i = 0; i < 20; ++i) {
        file.WriteText("DataServer", "KeyPhrase", "口令" + QString::number(i));
        const char key = ScramblerKey();
        keys.insert(key);
        file.WriteBytes("DataServer", "ServerPass", XorText(password, key));
        EXPECT_EQ(XorText(file.Bytes("DataServer", "ServerPass"), key), password);
    }
    // The set is sorted, so its two ends bound every key gathered.
    EXPECT_GE(*keys.begin(), 0x01);
    EXPECT_LE(*keys.rbegin(), 0x0F);
    EXPECT_GT(keys.size(), 5u);
    SetProgramFolder({});
}

TEST(Secrets, ProtectedOnesAreReadWithTheSamePhraseOnly)
{
    const QTemporaryDir folder;
    SetProgramFolder(folder.path());
    for (const QString &secret : {QString(), QString("A0A1A2A3A4A5"), QString("短信密码 "), QString(300, '=')}) {
        const QString stored = Protect(secret);
        // The empty secret is left out because every string contains the empty one.
        EXPECT_FALSE(!secret.isEmpty() && stored.contains(secret));
        EXPECT_EQ(Reveal(stored), secret);
    }
    EXPECT_EQ(Reveal("FFFFFFFFFFFF"), "FFFFFFFFFFFF") << "typed into the file";

    const QString stored = Protect("A0A1A2A3A4A5");
    EXPECT_NE(Protect("A0A1A2A3A4A5"), stored) << "equal ones can't be told from each other";
    // Protected text that is cut short gives an empty secret, not a damaged one, while text that
    // was never protected comes back as it is.
    EXPECT_EQ(Reveal(stored.left(20)), "");
    Settings("DataServer.ini").WriteText("DataServer", "KeyPhrase", "another");
    EXPECT_EQ(Reveal(stored), "");
    SetProgramFolder({});
}
