#pragma once

#include "core/database.h"

class TRmoHelper;

// c_hyfs: one thing that the head office is told, all of it or nothing.
struct Push {
    QString mark;    // a random mark; the head office keeps it, and takes no push twice
    QString records; // records for the head office: rows by table, as a JSON object
    QString changes; // changes of members' values: rows of c_hybd, as JSON
};

// A push is stored in the transaction that it tells of, and sent after the commit until the head office has answered
// it. So a line that breaks, at whatever moment, neither loses nor doubles anything.
class HeadOfficeOutbox {
public:
    // What waits in c_hybd for these members goes with the records.
    static void Add(Transaction &change, const QStringList &members, const QString &records = "{}");
    static Push JustAdded(Transaction &change);
    // All that waits in c_hybd and in settled bills, as one push. What another station is just changing stays for the
    // next.
    static void AddAllThatWaits(Transaction &change);
    // Would the head office take it? It is tried there and undone. Throws when the link fails.
    static bool IsWelcome(const Push &push, const QStringList &payers, TRmoHelper &link);

    // One station of the branch sends at a time: it holds its turn as long as this object lives.
    enum Turn { IfFree, Awaited }; // throws when it doesn't come within a minute
    explicit HeadOfficeOutbox(Database &db, Turn turn = IfFree);
    ~HeadOfficeOutbox();
    bool HasTurn() const { return hasTurn_; }

    // Sends what is stored, in its order; throws when the link fails. False when the head office refused a record.
    bool Send(TRmoHelper &link);

private:
    Database &db_;
    const bool hasTurn_;
};

// After a commit that stored a push. True when the head office has taken all; what it hasn't heard goes with the next
// one.
bool DeliverToHeadOffice(Database &db, TRmoHelper &link);
