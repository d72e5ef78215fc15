#pragma once

#include "chipwriter/key_panel.h"
#include "chipwriter/reader_panel.h"

// What the pages of the window share.
struct CardDesk {
    ReaderPanel &reader;
    KeyPanel &keys;
    std::function<void(const QString &)> say; // into the status line
    std::function<void(int page)> turnTo;
    std::function<void()> close;
};
