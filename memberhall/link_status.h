#pragma once

#include "core/worker.h"
#include "rules/chain/member_updates.h"
#include "ui/forms/shown_text.h"

namespace memberhall {

// What the program does by itself, in threads of its own, and the place in the status bar that tells of it:
// it logs the SMS account in at the start, and exchanges the members with the head office.
class LinkStatus : public QWidget {
public:
    explicit LinkStatus(std::function<void()> onExchanged = [] {});
    ~LinkStatus() override;

    static void ShowSmsStatus(const QString &status); // in the status bar of the main window

private:
    ShownText *sms_, *exchange_;
    Worker worker_;
    const MemberUpdates updates_;
};

} // namespace memberhall
