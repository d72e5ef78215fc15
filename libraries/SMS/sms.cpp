// Speaks the HTTP interface of the gateway Kannel. An endpoint is a URL like http://host:13013/cgi-bin/sendsms.
#include "devices/sms_library.h"

#include <QDeadlineTimer>
#include <QNetworkProxy>
#include <QRegularExpression>
#include <QSslSocket>
#include <QUrl>

#include <algorithm>
#include <mutex>
#include <optional>

namespace {

constexpr int timeoutMilliseconds = 5000; // for the whole answer
constexpr qint64 longestStatusLine = 1024;
enum Status { NotConnected = 0, NoAnswer = 1, Accepted = 202, BadRequest = 400, Forbidden = 403, TryAgain = 503 };

struct Account {
    QUrl endpoint;
    QByteArray name, password;
};

std::mutex guard;
std::optional<Account> loggedIn;

std::optional<Account> LoggedIn()
{
    const std::lock_guard lock(guard);
    return loggedIn;
}

void SetLoggedIn(const std::optional<Account> &account)
{
    const std::lock_guard lock(guard);
    loggedIn = account;
}

class Gateway {
public:
    explicit Gateway(const Account &account) : account_(account) {}

    // The login travels in headers, so it stands in no URL and in no log. Of the answer, which may never end, only the
    // first line is read.
    int Post(const QByteArray &number, const QByteArray &text) const
    {
        const QDeadlineTimer end(timeoutMilliseconds);
        const auto left = [&] { return int(end.remainingTime()); };
        const QUrl &url = account_.endpoint;
        QSslSocket line;
        line.setProxy(QNetworkProxy::NoProxy);
        line.setReadBufferSize(longestStatusLine);
        if (url.scheme() == "https") {
            line.connectToHostEncrypted(url.host(), quint16(url.port(443)));
            if (!line.waitForEncrypted(left())) return NotConnected;
        } else {
            line.connectToHost(url.host(), quint16(url.port(80)));
            if (!line.waitForConnected(left())) return NotConnected;
        }
        line.write(Headers(number, text.size()) + "\r\n" + text);
        while (!line.canReadLine() && line.bytesAvailable() < longestStatusLine && line.waitForReadyRead(left())) {}
        const QByteArray status = line.readLine();
        line.abort();
        return status.startsWith("HTTP/") ? std::max<int>(NoAnswer, status.split(' ').value(1).trimmed().toInt())
                                          : NoAnswer;
    }

private:
    QByteArray Headers(const QByteArray &number, qsizetype size) const
    {
        const QUrl &url = account_.endpoint;
        const QByteArray place = url.toEncoded(QUrl::RemoveScheme | QUrl::RemoveAuthority | QUrl::RemoveFragment);
        QByteArray headers = "POST " + (place.isEmpty() ? "/" : place) + " HTTP/1.1\r\n";
        const auto add = [&](const char *name, const QByteArray &value) { headers += name + (": " + value) + "\r\n"; };
        add("Host", url.adjusted(QUrl::RemoveUserInfo).authority(QUrl::FullyEncoded).toLatin1());
        add("Connection", "close");
        add("Content-Type", "text/plain; charset=UTF-8");
        add("Content-Length", QByteArray::number(size));
        add("X-Kannel-Username", account_.name);
        add("X-Kannel-Password", account_.password);
        add("X-Kannel-Coding", "2"); // UCS-2, for Chinese
        if (!number.isEmpty()) add("X-Kannel-To", number);
        return headers;
    }

    const Account account_;
};

bool IsNumber(const QByteArray &line)
{
    static const QRegularExpression digits("^\\+?[0-9][0-9-]*$");
    return digits.match(QString::fromUtf8(line)).hasMatch();
}

void CopyToBuffer(const QByteArrayList &numbers, char *buffer, int *size)
{
    const QByteArray lines = numbers.join('\n').left(*size);
    std::copy(lines.begin(), lines.end(), buffer);
    *size = int(lines.size());
}

} // namespace

int SkInit(const char *endpoints, const char *account, const char *password, int, const char *, const char *)
{
    for (const QString &endpoint : QString::fromUtf8(endpoints).split(';', Qt::SkipEmptyParts)) {
        const Account candidate{QUrl(endpoint.trimmed()), account, password};
        // A valid login gets "bad request": there is no receiver.
        const int status = Gateway(candidate).Post({}, "login");
        if (status != BadRequest && status != Forbidden) continue;
        SetLoggedIn(status == BadRequest ? std::optional(candidate) : std::nullopt);
        // An unknown name gets the same answer.
        return status == BadRequest ? SmsResult::Done : SmsResult::WrongPassword;
    }
    return SmsResult::NoConnection;
}

void SkLogout() { SetLoggedIn({}); }

// Kannel keeps no balance, its passwords stand in its own file, and it forbids no words.
int SkQueryAccu(int *) { return SmsResult::NoConnection; }
int SkModifyPwd(const char *, const char *) { return SmsResult::NoConnection; }
int SkCheckContent(const char *, char *) { return LoggedIn() ? SmsResult::Done : SmsResult::CheckWithoutLogin; }

// One request for each number: a list would be accepted even when some of it is refused.
int SkMultiSend(int, const char *, const char *, const char *numbers, const char *text, char *taken, char *failed,
                int *takenSize, int *failedSize)
{
    const std::optional<Account> account = LoggedIn();
    int trouble = SmsResult::Done; // what keeps all further numbers from being tried
    if (!account) trouble = SmsResult::NotLoggedIn;
    else if (QByteArray(numbers).trimmed().isEmpty() || !*text) trouble = SmsResult::NothingToSend;

    const Gateway gateway(account.value_or(Account{}));
    QByteArrayList accepted, refused;
    for (const QByteArray &line : QByteArray(numbers).split('\n')) {
        const QByteArray number = line.trimmed();
        if (number.isEmpty()) continue;
        const int status = trouble == SmsResult::Done && IsNumber(number) ? gateway.Post(number, text) : BadRequest;
        if (status == Accepted) accepted << number;
        else refused << number;
        if (status == Forbidden) trouble = SmsResult::NotLoggedIn;
        else if (status == NotConnected || status == TryAgain) trouble = SmsResult::NoConnection;
        else if (status != Accepted && status != BadRequest) trouble = SmsResult::SomeRefused; // it may have sent it
    }
    CopyToBuffer(accepted, taken, takenSize);
    CopyToBuffer(refused, failed, failedSize);
    if (accepted.isEmpty() && trouble != SmsResult::Done) return trouble;
    return refused.isEmpty() ? SmsResult::Done : SmsResult::SomeRefused;
}
