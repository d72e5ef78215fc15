#pragma once

#include "core/worker.h"
#include "ui/forms/shown_text.h"

#include <QTimer>

namespace memberhall {

// What the program does by itself, in a thread of its own, and the place in the status bar that tells of it:
// it logs the SMS account in at the start, and exchanges the members with the head office every few minutes.
class LinkStatus : public QWidget {
public:
    LinkStatus();
    ~LinkStatus() override;

    static void ShowSmsStatus(const QString &status); // in the status bar of the main window

private:
    // Its answer or its error is shown.
    void InBackground(ShownText *label, std::function<QString(std::stop_token end)> work);

    ShownText *sms_, *exchange_;
    QTimer timer_{this};
    Worker worker_;
};

} // namespace memberhall
