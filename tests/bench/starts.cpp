#include "tests/bench/bench.h"
#include "tests/suite/installed_suite.h"
#include "tests/support/test_database.h"

#include <QElapsedTimer>
#include <QThread>

namespace {

constexpr int times = 5;

// Whether two pictures of the screen differ in more than a clock or a cursor.
bool Differ(const QByteArray &one, const QByteArray &other)
{
    return std::inner_product(one.begin(), one.end(), other.begin(), 0, std::plus(), std::not_equal_to()) >
           one.size() / 200;
}

// An upper limit: of what travels together, only what opens and marks a transaction is left out.
int TripsIn(const QByteArray &log)
{
    return int(log.count(" LOG:  ") - log.count(": begin\n") - log.count(" insert into c_tjbz "));
}

} // namespace

// Each program as a process on a real screen, which is watched until it has come to rest.
class Starts : public InstalledSuite {
protected:
    void SetUp() override { Install(); }

    // From now on the programs work on the house, and its server writes down their statements.
    void UseHouse(const TestDatabase &house)
    {
        house.settings.Write();
        Settings("DataServer.ini").WriteText("DataServer", "Database", house.settings.Database);
        house.Connect()->Execute("alter database " + house.settings.Database + " set log_statement = 'all'");
    }

    Waiting Watch(const std::function<void()> &action)
    {
        constexpr int rest = 1000;
        constexpr int headStart = 15; // the key went down, or the process began, before the action has returned
        QFile log(qEnvironmentVariable("TEST_DATABASE_SERVER") + "/log");
        EXPECT_TRUE(log.open(QFile::ReadOnly | QFile::Unbuffered) && log.seek(log.size()));
        int trips = 0;
        QByteArray shown = screen_.Glance();
        std::optional<Waiting> changed;
        action();
        QElapsedTimer clock;
        clock.start();
        while (clock.elapsed() < (changed ? changed->milliseconds + rest : 20 * rest)) {
            QThread::msleep(2);
            const QByteArray now = screen_.Glance();
            if (!Differ(now, shown)) continue;
            shown = now;
            trips += TripsIn(log.readAll());
            changed = Waiting{headStart + double(clock.elapsed()), trips};
        }
        return changed.value();
    }

    void MeasureStart(const Program &program)
    {
        std::vector<Waiting> starts, logins;
        for (int run = 0; run < times; ++run) {
            starts.push_back(Watch([&] { Launch(program); }));
            if (!program.login.isEmpty()) {
                const RealScreen::Window login = screen_.WindowTitled("用户登录");
                if (program.login.size() > 1) screen_.Press(login, program.login.first(program.login.size() - 1));
                logins.push_back(Watch([&] { screen_.Press(login, {program.login.last()}); }));
            }
            screen_.WindowTitled(program.title);
            Watch([&] { ExpectCleanEnd(program); });
        }
        ShowLine(program.file + (logins.empty() ? ": start to its window" : ": start to the login"), Limit::Start,
                 starts);
        // The member program's main window is the register.
        const int limit = program.file == memberhall.file ? Limit::Register : Limit::Login;
        if (!logins.empty()) ShowLine(program.file + ": login to the main window", limit, logins);
    }
};

// Nobody waits for the two services: without a tray they start minimised.
TEST_F(Starts, EveryProgram)
{
    const TestDatabase house(TestDatabase::Demonstration);
    UseHouse(house);
    for (const Program &program : {frontdesk, tapfront, memberhall, bookings, stockroom, chipwriter})
        MeasureStart(program);
}
