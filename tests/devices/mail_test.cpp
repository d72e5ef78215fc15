/*
 * Sends mail to a local server and checks what SendMail refuses: an untrusted certificate, a host
 * name the certificate doesn't carry, a wrong password and a recipient with line breaks in it.
 * What was accepted is then compared as the server received it.
 */
#include "devices/mail.h"

#include "tests/support/eventually.h"
#include "tests/support/mail_server.h"

#include <QTemporaryFile>

#include <gtest/gtest.h>

TEST(Mail, GoesOnlyToTheServerThatProvesItsName)
{
    MailServer server;
    const Tmail mail{.host = "localhost",
                     .port = server.Port(),
                     .user = "maker",
                     .password = "secret",
                     .from = "till@example.test",
                     .to = "a@example.test; b@example.test",
                     .subject = "问题",
                     .body = " 第一行\n.\n第三行 "};
    const auto with = [&](QString Tmail::*field, const QString &value) {
        Tmail changed = mail;
        changed.*field = value;
        return changed;
    };
    // Has to come before TrustCertificate, while the certificate is still unknown.
    EXPECT_FALSE(SendMail(mail)) << "nobody vouches for the certificate";
    server.TrustCertificate();
    EXPECT_FALSE(SendMail(with(&Tmail::host, "127.0.0.1"))) << "it is made out to another name";
    EXPECT_FALSE(SendMail(with(&Tmail::password, "guess")));
    EXPECT_FALSE(SendMail(with(&Tmail::to, "a@example.test>\r\nRCPT TO:<c@example.test")));

    QTemporaryFile file;
    ASSERT_TRUE(file.open() && file.write("list") && file.flush());
    Tmail withFile = with(&Tmail::attachment, file.fileName());
    // The path alone attaches nothing; hasAttachment decides.
    EXPECT_TRUE(SendMail(withFile));
    withFile.hasAttachment = true;
    EXPECT_TRUE(SendMail(withFile));

    ASSERT_TRUE(Eventually([&] { return server.Received().size() >= 2; }));
    // A lone dot ends a message in SMTP, so the second line shows that it is escaped on the way.
    const QString plain = "a@example.test,b@example.test|问题|第一行/./第三行";
    EXPECT_EQ(server.Received(), (QStringList{plain, plain + '|' + QFileInfo(file).fileName() + ":list"}));
}
