#pragma once

// A command runs inside the handler of a key or a click, and lets events pass meanwhile. As long as one of these
// exists, deleteLater() waits for what got that key or click, and for all that contains it.
class InUse {
public:
    InUse();
    ~InUse();
    InUse(const InUse &) = delete;

    static void WatchPresses(); // from the first call on

private:
    class Keeper;
    static Keeper &TheKeeper();
};
