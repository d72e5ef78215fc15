#pragma once

#include <functional>

// Measures what people do all day, and holds it to its limit.
class Bench {
public:
    Bench();

    // One line: the median of 20 runs. What commits waits for the disk; that is the disk's time, not ours.
    void Measure(const char *what, double limitMs, const std::function<void()> &action, bool commits = false);
    bool IsFast() const { return fast_; }

private:
    double flushMs_ = 0;
    bool fast_ = true;
};

// Each topic adds its lines.
void MeasureFrontDesk(Bench &bench);
