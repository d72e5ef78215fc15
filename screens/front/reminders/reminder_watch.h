#pragma once

#include "core/poller.h"

#include <QTimer>

class TFremind;

// Looks for the operator's due reminders now and then. Those that come while the screen is locked wait until it is open
// again.
class ReminderWatch {
public:
    explicit ReminderWatch(const tdm &dm);
    ~ReminderWatch();

    void Start() { remind_msg.start(); }
    void CheckDueReminders();
    int Waiting() const { return int(waiting_.size()); }

private:
    void Hold(const Rows &due);
    void ShowWaiting();

    const tdm &dm_;
    std::map<qint64, Row> waiting_; // by id
    std::unique_ptr<TFremind> popUp_;
    QTimer remind_msg;
    Poller poller_;
};
