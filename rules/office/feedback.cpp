/*
 * Collects what an operator reports into a text, enciphers it and has a worker mail it to the
 * mailbox set up in feedback.ini. MailOf does the reading and enciphering on the caller's thread,
 * where a missing setting can still be shown as an error. Only the sending itself is left to the
 * worker.
 */
#include "rules/office/feedback.h"

#include "core/error.h"
#include "core/secrets.h"
#include "core/settings.h"
#include "core/this_computer.h"
#include "core/worker.h"
#include "devices/mail.h"
#include "rules/office/feedback_cipher.h"

#include <QCoreApplication>

namespace {

const QString section = "feedback";

QString TextOf(const Feedback &feedback)
{
    const QStringList lines = {feedback.customer,
                               feedback.phone,
                               feedback.email,
                               "正文：" + feedback.text,
                               feedback.product,
                               feedback.version,
                               QSysInfo::prettyProductName(),
                               QString("%1*%2").arg(feedback.screen.width()).arg(feedback.screen.height()),
                               GetLocalIP(true)};
    return lines.join("\r\n") + "\r\n";
}

// The key is typed in once by whoever sets the mailbox up; from its first use on the file doesn't show it.
QString SettingsKey(Settings &file)
{
    // If revealing changes nothing, the key still stands in the file as it was typed; it is then
    // written back protected. On later calls the two differ, and the file is left alone.
    const QString stored = file.Text(section, "key"), key = Reveal(stored);
    if (!key.isEmpty() && key == stored) file.WriteText(section, "key", Protect(key));
    return key;
}

Tmail MailOf(const Feedback &feedback)
{
    Settings file("feedback.ini");
    // Host, mailbox, password and both parts of the public key are required; the port may be
    // missing and then keeps the default of Tmail.
    const auto setting = [&](const char *name) {
        const QString value = file.Text(section, name).trimmed();
        if (value.isEmpty()) throw Error("尚未设置接收反馈的邮箱，反馈无法提交！<br>请直接与软件厂家联系。");
        return value;
    };
    const QString key = SettingsKey(file);
    Tmail mail;
    mail.host = DecipherSetting(setting("host"), key);
    mail.port = file.Number(section, "port", mail.port);
    // The mail goes from the mailbox to itself, and the login name is the part before the "@".
    mail.from = mail.to = DecipherSetting(setting("mailbox"), key);
    mail.user = mail.from.section('@', 0, 0);
    mail.password = DecipherSetting(setting("password"), key);
    mail.subject = "问题反馈1";
    mail.body = EncipherFeedback(TextOf(feedback), {setting("exponent"), setting("modulus")});
    return mail;
}

// It ends with the application, whose sockets it uses; a mail that is under way is finished first.
Worker &Mymail()
{
    static std::optional<Worker> worker;
    if (!worker) {
        worker.emplace();
        // Qt runs this routine when the application object is destroyed, which is earlier than the
        // end of static objects.
        qAddPostRoutine([] { worker.reset(); });
    }
    return *worker;
}

} // namespace

void SendFeedback(const Feedback &feedback)
{
    // Made before the worker is involved, so that its exceptions reach the caller; the worker gets
    // a copy, as this one is gone when the function returns.
    const Tmail mail = MailOf(feedback);
    Mymail().Do([mail](std::stop_token) { SendMail(mail); });
}
