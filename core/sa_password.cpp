/*
 * Sets the password of the role sa and remembers in the role's comment whether it was made up.
 * ChangeSaPassword writes both, and IsSaPasswordChosen reads both back.
 */
#include "core/sa_password.h"

#include <QRandomGenerator>

#include <libpq-fe.h>

namespace {

const QString madeUpMark = "password made up by dbrelay";

} // namespace

QString MakeUpPassword()
{
    // I, O, l, o, 0 and 1 are left out, as they are easily misread. 24 out of 56 characters make
    // about 139 bits.
    const QString letters = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnpqrstuvwxyz23456789";
    QString password;
    while (password.size() < 24) password += letters[QRandomGenerator::system()->bounded(int(letters.size()))];
    return password;
}

QString ServerDigest(const QString &password)
{
    // It only takes the error.
    const std::unique_ptr<PGconn, decltype(&PQfinish)> none(PQconnectStart("host=/dev/null"), PQfinish);
    // The digest has a random salt, so the same password gives another one each time.
    const std::unique_ptr<char, decltype(&PQfreemem)> digest(
        PQencryptPasswordConn(none.get(), password.toUtf8(), "sa", "scram-sha-256"), PQfreemem);
    if (!digest) throw Error(QString::fromUtf8(PQerrorMessage(none.get())).trimmed());
    return digest.get();
}

bool IsSaPasswordChosen(Database &db)
{
    // "is distinct from" also counts a role without a comment as chosen; "<>" would give null
    // there and find no row.
    const auto chosen = db.First("select 1 from pg_authid where rolname = 'sa' and rolpassword is not null"
                                 " and shobj_description(oid, 'pg_authid') is distinct from $1",
                                 madeUpMark);
    return chosen.has_value();
}

void ChangeSaPassword(Database &db, const QString &password, PasswordOrigin origin)
{
    // One script is one transaction. The digest is base64 and "$": nothing to quote.
    const QString comment = origin == PasswordOrigin::MadeUp ? "'" + madeUpMark + "'" : "null";
    db.ExecuteScript("alter role sa password '" + ServerDigest(password) + "'; comment on role sa is " + comment);
}
