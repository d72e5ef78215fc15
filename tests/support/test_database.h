#pragma once

#include "core/tdm.h"
#include "tests/support/scripted_prompts.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

// A database of its own for one test, up to date: a copy that takes milliseconds and is gone with the object.
// The server is the one that dev/with_database starts.
class TestDatabase {
public:
    enum Contents {
        Empty,         // what a new database starts with
        Demonstration, // with the small restaurant in it
    };
    explicit TestDatabase(Contents contents);
    ~TestDatabase();

    std::unique_ptr<Database> Connect() const { return MakeConnection(settings); } // each is a station of its own
    void Cut(Database &station) const; // its connection is lost, and on the server all that it held

    ConnectionSettings settings;

private:
    std::unique_ptr<Database> server_;
};

// For tests of what stands on the data module: a database, a program folder whose settings lead to it,
// and operator 0001 logged in at the built-in operating point.
class DataModuleTest : public testing::Test {
protected:
    // Tests of windows hand over the prompts of the program; all others follow the script.
    explicit DataModuleTest(TestDatabase::Contents contents = TestDatabase::Demonstration, Prompts *boxes = nullptr);
    ~DataModuleTest() override;

    template <class... Values> QString Value(const QString &statement, const Values &...values)
    {
        return dm.db.Value(statement, values...);
    }
    // How many statements an action sends.
    int Statements(const std::function<void()> &action) const;

    QTemporaryDir folder;
    TestDatabase database;
    ScriptedPrompts prompts;
    tdm dm;
};
