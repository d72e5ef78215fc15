#pragma once

#include "core/connection.h"

#include <QDateTime>

// The programs of another station have upgraded the database: nothing but an update of this one helps.
class OutdatedProgram : public Error {
public:
    using Error::Error;
};

// Throws, with the reason, when these programs can't work on the database and can't upgrade it either.
void MustBeUsable(Database &db);

// Brings a database to the version that the programs of this suite expect.
// The stations take turns: who comes second waits and finds the work done.
class SchemaUpgrade {
public:
    static int NewestVersion(); // the number of the last step in database/upgrade

    explicit SchemaUpgrade(Database &db) : db_(db) {}

    bool IsDone(); // nothing of what follows is missing
    // Runs the missing steps. One that fails leaves nothing behind, throws, and is tried again the next time.
    void UpgradeDatabase(const QString &operatorCode = {});
    // Makes the functions of the reports anew, after the steps. Says what went wrong; only a full disk throws.
    QString CreateStoredProcs();

private:
    void UpgradeSchemaStep(int version, const QString &operatorCode);

    Database &db_;
};

// Makes the database that the settings name, up to date and with a small restaurant in it if that is wanted.
// Given the present time, that restaurant has guests, and two months of business behind it.
// False when it is there already; it is left alone then.
bool CreateDatabase(const ConnectionSettings &settings, bool demonstration,
                    const std::optional<QDateTime> &livingAt = {});
// The same life for a small restaurant that has had none yet.
void BringDemonstrationToLife(Database &db, const QDateTime &now);
