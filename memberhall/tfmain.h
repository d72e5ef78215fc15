#pragma once

#include "memberhall/main_entries.h"
#include "screens/staff/member_window.h"

#include <map>

class QStackedWidget;
class QToolButton;

namespace memberhall {

// The main window: its buttons, the page of the one that is down, and who works here.
class TFmain : public MemberWindow {
public:
    TFmain();

private:
    void Start(const MainEntry &entry);
    void ShowPage(const MainEntry &entry);

    QStackedWidget *stack_;
    std::map<const MainEntry *, MainEntry::Page> pages_;
    std::map<const MainEntry *, QToolButton *> buttons_;
    const MainEntry *shown_ = nullptr;
};

} // namespace memberhall
