/*
 * Runs the measurements one after the other and ends with 0 only if each kept its limit. One flush
 * of the disk is timed first, since Measure deducts it from the lines that commit.
 */
#include "tests/bench/bench.h"
#include "ui/theme/theme.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QTemporaryFile>

#include <algorithm>
#include <cstdio>
#include <unistd.h>

namespace {

// The clock covers `action` alone. Of 20 runs the 11th fastest is returned, times[10], so a few
// slow ones do not matter. `runs` must be at least 1.
double Median(const std::function<void()> &action, const std::function<void()> &before = {}, int runs = Bench::Run().times)
{
    std::vector<double> times;
    for (int run = 0; run < runs; ++run) {
        if (before) before();
        QElapsedTimer timer;
        timer.start();
        action();
        times.push_back(double(timer.nsecsElapsed()) / 1e6);
    }
    std::nth_element(times.begin(), times.begin() + runs / 2, times.end());
    return times[runs / 2];
}

} // namespace

Bench::Bench()
{
    QTemporaryFile file;
    if (!file.open()) return;
    flushMs_ = Median([&] {
        file.write(QByteArray(8192, 'x'));
        file.flush();
        fdatasync(file.handle());
    });
    printf("%-44s %8.1f ms\n", "one flush of this disk", flushMs_);
}

void Bench::Measure(const char *what, double limitMs, const std::function<void()> &action, const Run &run)
{
    // A commit waits for the disk, so one flush is taken off, but never below 0: 27 ms with a
    // flush of 4 ms counts as 23.
    const double time = std::max(0.0, Median(action, run.before, run.times) - (run.commits ? flushMs_ : 0));
    printf("%-44s %8.1f ms   limit %5.0f ms%s\n", what, time, limitMs, time > limitMs ? "   TOO SLOW" : "");
    fflush(stdout);
    fast_ = fast_ && time <= limitMs;
}

int main(int argc, char **argv)
{
    // Must come before QApplication, which picks its platform when it is constructed. A platform
    // set from outside is kept.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication application(argc, argv);
    ApplyTheme(application);
    Bench bench;
    MeasureChain(bench);
    MeasureFrontDesk(bench);
    MeasureStock(bench);
    return bench.IsFast() ? 0 : 1;
}
