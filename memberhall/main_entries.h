#pragma once

#include "core/rights.h"

class QWidget;

namespace memberhall {

// A button of the main window: it shows a page there, or opens a window of its own.
struct MainEntry {
    struct Page {
        QWidget *widget;
        std::function<void()> load;        // each time the operator comes back to it
        std::function<void()> follow = {}; // when the members were exchanged
    };

    QString caption, icon;
    Right right = {};
    std::function<Page()> makePage = {}; // called once; the page comes with its rows
    std::function<void()> open = {};
};

const std::vector<MainEntry> &MainEntries(); // the first one's page stands there from the start

} // namespace memberhall
