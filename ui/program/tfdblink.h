#pragma once

#include "core/connection.h"
#include "ui/forms/tfbaseform.h"

class QLineEdit;
class QRadioButton;

// Asks where the database is, connects and keeps what worked in DataServer.ini.
class TFdblink : public TFbaseform {
public:
    explicit TFdblink(LoginWay way);

    std::unique_ptr<Database> Run(); // nothing when the operator left the dialog

protected:
    bool eventFilter(QObject *watched, QEvent *event) override; // Enter leads on to the password

private:
    void Fill(); // from the settings file
    ConnectionSettings Entered() const;
    void ShowWhetherPasswordIsKnown();
    void Connect();

    LoginWay way_;
    ConnectionSettings shown_;
    QLineEdit *server_, *port_, *user_, *password_;
    QRadioButton *asSystemUser_, *asServerUser_;
    std::unique_ptr<Database> connection_;
};
