/*
 * Times what a user waits for and fails the test if the median time or the number of database
 * statements is over its limit. Measure repeats an action through RunOnce and gives the readings
 * to ShowLine; MeasureOpening and MeasureTyping build their action and pass it to Measure, while
 * MeasureSaving takes two readings from each run. They all share one stopwatch, so code inside an
 * action can start it anew or stop it early, and RunOnce takes whatever reading results.
 */
#include "tests/bench/bench.h"

#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"

#include <QCryptographicHash>
#include <QDialog>
#include <QElapsedTimer>
#include <QFile>
#include <QLineEdit>
#include <QTimer>
#include <QtTest/QTest>

namespace {

constexpr double msForTrip = 1; // as for a station on a wireless network
// In milliseconds. After that RunOnce throws, so a condition that never comes true can't hang the
// whole bench.
constexpr int patience = 20'000;

class Stopwatch {
public:
    // May be called again in the middle of an action: the earlier reading and closing time are
    // dropped, and only what follows counts.
    void Start()
    {
        stopped_.reset();
        untilClosed.reset();
        trips_ = Database::StatementCount();
        timer_.start();
    }
    Waiting Now() const { return {double(timer_.nsecsElapsed()) / 1e6, Database::StatementCount() - trips_}; }
    Waiting Stop() // the first time counts
    {
        if (!stopped_) stopped_ = Now();
        return *stopped_;
    }

    std::optional<Waiting> untilClosed;

private:
    QElapsedTimer timer_;
    int trips_ = 0;
    std::optional<Waiting> stopped_;
} stopwatch;

// How fast the computer is just now: with it a line over its limit can be told from a slow hour.
void ShowSpeed(const char *when)
{
    const QByteArray work(16 << 20, 'x');
    std::array<qint64, 15> runs;
    for (qint64 &run : runs) {
        QElapsedTimer timer;
        timer.start();
        QCryptographicHash::hash(work, QCryptographicHash::Sha256);
        run = timer.nsecsElapsed();
    }
    // Sorted, the middle one of the 15 is the median and the first the fastest.
    std::ranges::sort(runs);
    printf("\nA fixed piece of work takes %.0f ms %s, %.0f at best.\n", double(runs[runs.size() / 2]) / 1e6, when,
           double(runs.front()) / 1e6);
}

// Every test copies the demonstration restaurant, so the house is built into its template.
class House : public testing::Environment {
    void SetUp() override
    {
        Build();
        ShowSpeed("before");
    }
    void TearDown() override { ShowSpeed("after"); }

    void Build()
    {
        const TestDatabase first(TestDatabase::Demonstration); // makes the template
        ConnectionSettings settings = first.settings;
        settings.Database = "template_demonstration";
        const auto db = MakeConnection(settings);
        // The template outlasts the run, so a house that is already in it isn't built twice.
        if (db->First("select 1 from c_bkkd")) return;
        QFile script(SOURCE_FOLDER "/tests/bench/house.sql");
        ASSERT_TRUE(script.open(QFile::ReadOnly));
        db->ExecuteScript(QString::fromUtf8(script.readAll()));
        // Gives the planner fresh statistics after the bulk load. PostgreSQL refuses vacuum inside
        // a transaction block, so it can't simply be joined to a script that runs in one.
        db->ExecuteScript("vacuum analyze");
    }
};
// Registered before main begins, so the house stands before the first test. GoogleTest owns the
// object and deletes it.
[[maybe_unused]] const auto *const house = testing::AddGlobalTestEnvironment(new House);

Waiting RunOnce(const std::function<void()> &action, const Runs &runs)
{
    if (runs.before) runs.before();
    // Work left over from the preparation is painted before the clock starts and isn't counted.
    Paint();
    stopwatch.Start();
    action();
    for (const QDeadlineTimer end(patience); runs.until && !runs.until(); QApplication::processEvents())
        if (end.hasExpired()) throw std::runtime_error("it never showed");
    Paint();
    // If the action has already stopped the clock, as MeasureOpening does, that earlier reading is
    // returned.
    return stopwatch.Stop();
}

// Of several windows that close one after the other, the last counts.
void NoteClosingOf(QDialog &dialog)
{
    QObject::connect(&dialog, &QDialog::finished, [] { stopwatch.untilClosed = stopwatch.Now(); });
}

void ShowHeadingOnce()
{
    static const testing::TestInfo *shown = nullptr;
    const testing::TestInfo *test = testing::UnitTest::GetInstance()->current_test_info();
    if (std::exchange(shown, test) != test) printf("\n%s.%s\n", test->test_suite_name(), test->name());
}

} // namespace

void ShowLine(const QString &what, int limit, std::vector<Waiting> runs, int mostTrips)
{
    // Adds the network to the measured time: 40 ms with 12 statements counts as 52 ms.
    const auto whole = [](const Waiting &run) { return run.milliseconds + run.trips * msForTrip; };
    std::ranges::sort(runs, {}, whole);
    // With 20 runs this is the eleventh in order. There must be at least one run.
    const Waiting &median = runs[runs.size() / 2];
    const int trips = std::ranges::min(runs, {}, &Waiting::trips)
                          .trips; // what polls in the background isn't waited for
    ShowHeadingOnce();
    printf("  %-52s %7.1f ms  with %3d trips   limit %5d ms%s%s%s\n", qPrintable(what), whole(median), trips, limit,
           mostTrips < AnyTrips ? qPrintable(QString(", %1 trips").arg(mostTrips)) : "",
           whole(median) > limit ? "   TOO SLOW" : "", trips > mostTrips ? "   TOO MANY TRIPS" : "");
    fflush(stdout);
    if (whole(median) > limit || trips > mostTrips)
        ADD_FAILURE_AT(nullptr, -1) << qPrintable(what) << " is over its limit";
}

void Measure(const QString &what, int limit, const std::function<void()> &action, const Runs &runs)
{
    SCOPED_TRACE(qPrintable(what));
    std::vector<Waiting> measured;
    for (int run = 0; run < runs.times; ++run) measured.push_back(RunOnce(action, runs));
    ShowLine(what, limit, measured, runs.mostTrips);
}

void MeasureSaving(const QString &what, int limit, const SavingTrips &trips, const std::function<void()> &action)
{
    SCOPED_TRACE(qPrintable(what));
    std::vector<Waiting> saved, shown;
    for (int run = 0; run < Runs().times; ++run) {
        shown.push_back(RunOnce(action, {}));
        // Throws if no closing was noted, so the action must pass its dialog to StartClockIn
        // before the dialog closes.
        saved.push_back(stopwatch.untilClosed.value());
    }
    ShowLine(what, limit, saved, trips.saved);
    ShowLine("  and until the window below shows it", Limit::Screen, shown, trips.shown);
}

void MeasureOpening(const QString &what, int limit, const std::function<void()> &open, const Runs &runs)
{
    // open() doesn't return while its dialog is up, so a timer looks for the dialog from within
    // the dialog's own event loop, stops the clock once it is painted and closes it.
    const auto openAndClose = [&] {
        const QWidget *below = QApplication::activeModalWidget();
        QTimer look;
        look.callOnTimeout([&] {
            auto *opened = qobject_cast<QDialog *>(QApplication::activeModalWidget());
            // A dialog that was open before is not the one awaited.
            if (!opened || opened == below) return;
            look.stop();
            Paint();
            stopwatch.Stop();
            opened->done(QDialog::Rejected);
        });
        look.start(0);
        open();
        EXPECT_FALSE(look.isActive()) << "no window opened";
    };
    Measure(what, limit, openAndClose, runs);
}

void MeasureTyping(const QString &what, int limit, QWidget &form, const QString &text,
                   const std::function<void(QChar)> &key)
{
    auto *field = qobject_cast<QLineEdit *>(form.focusWidget());
    ASSERT_TRUE(field) << qPrintable(what);
    // Starts as if all had been typed, so the first run begins by clearing the field.
    qsizetype typed = text.size();
    const auto clear = [&] {
        field->selectAll();
        if (field->hasSelectedText()) Press(form, Qt::Key_Backspace);
        typed = 0;
    };
    const auto beginAnew = [&] {
        if (typed == text.size()) clear();
    };
    // Each run types one character. With "AB" the runs type A, then B, then clear the field and
    // type A again. The field is compared in capitals, so text must hold no small letters, or the
    // wait would run out.
    Measure(what, limit, [&] { key ? key(text[typed++]) : Keys(form, text[typed++]); },
            {.before = beginAnew, .until = [&] { return field->text().toUpper() == text.left(typed); }});
    clear();
}

void StartClockIn(QWidget &window)
{
    window.activateWindow();
    EXPECT_TRUE(QTest::qWaitForWindowActive(window.window()));
    Paint();
    if (auto *dialog = qobject_cast<QDialog *>(&window)) NoteClosingOf(*dialog);
    stopwatch.Start();
}

void ConfirmEveryBox()
{
    AnswerBoxesWith([](BoxKind kind, const QString &) {
        // The clock starts anew at a question, so only the wait after the answer counts. Other
        // boxes are confirmed without touching it.
        if (IsQuestion(kind)) stopwatch.Start();
        return BoxAnswer::Confirmed;
    });
}

// A first round lays the window out and makes it the active one, a second paints what that has changed.
void Paint()
{
    QApplication::processEvents();
    QApplication::processEvents();
}

void Keys(QWidget &form, const QString &keys)
{
    // Qt's codes for letters and digits equal the Unicode of the capital, so 'a' is sent as Key_A;
    // a line break stands for Return.
    for (const QChar key : keys) Press(form, key == '\n' ? Qt::Key_Return : Qt::Key(key.toUpper().unicode()));
}
