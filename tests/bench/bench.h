#pragma once

#include <functional>

class tdm;

// Measures what people do all day, and holds it to its limit.
class Bench {
public:
    Bench();

    struct Run {
        std::function<void()> before; // each run, off the clock
        bool commits = false;         // it waits for the disk once; that is the disk's time, not ours
        int times = 20;
    };
    // One line: the median of its runs.
    void Measure(const char *what, double limitMs, const std::function<void()> &action, const Run &run = {{}, false, 20});
    bool IsFast() const { return fast_; }

private:
    double flushMs_ = 0;
    bool fast_ = true;
};

// Each topic adds its lines.
void MeasureChain(Bench &bench);
void MeasureFrontDesk(Bench &bench);
void MeasureOrdering(Bench &bench, tdm &dm); // in the same house
void MeasureReports(Bench &bench, tdm &dm);
void MeasureTouchDesk(Bench &bench, tdm &dm);
void MeasureTableService(Bench &bench, tdm &dm);
void MeasureSetup(Bench &bench, tdm &dm);
void MeasureMembers(Bench &bench, tdm &dm);
void MeasureBookings(Bench &bench, tdm &dm);
void MeasureStock(Bench &bench);
void MeasureTools(Bench &bench, tdm &dm);
void MeasureAccounts(Bench &bench, tdm &dm);
