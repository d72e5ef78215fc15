#pragma once

#include "dbrelay/service/remote_service.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/shown_fields.h"

#include <QTimer>

// The service for branches: its settings, whether it listens, and who is connected. It serves as long as the panel
// lives.
class ServicePanel : public QWidget {
public:
    ServicePanel();

    std::function<void()> onSwitchedOn;

private:
    void Save();
    void Store();
    void Restart();
    void ShowState();

    TickEdit *isOn_;
    NumberEdit *port_;
    TextEdit *user_, *password_;
    ShownText *state_;
    QPlainTextEdit *branches_;
    ShownFields shown_; // as they are stored
    std::unique_ptr<RemoteService> service_;
    QString problem_; // why it doesn't run although it is switched on
    QTimer refresh_;
};
