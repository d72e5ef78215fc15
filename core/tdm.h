#pragma once

#include "core/connection.h"
#include "core/login_state.h"
#include "core/prompts.h"
#include "core/settings.h"

// What a program has from its start to its end: the connection, the settings files and who is logged in.
// It is made once; forms and rules reach it through DM().
class tdm {
public:
    tdm(std::unique_ptr<Database> connection, Prompts &prompts, LoginWay way = LoginWay::AsSettingsSay);
    ~tdm();

    Database &db;
    Prompts &prompts;
    LoginState login;

    Settings system{"system.ini"};
    Settings printer{"printer.ini"};
    Settings pos{"pos.ini"};
    Settings tempsetup{"tempsetup.ini"};
    Settings special{"special.ini"};

    // A connection of its own for a timer that reads now and then. It holds no locks and comes back by itself.
    std::unique_ptr<Database> SecondConnection() const;

    // Asks the operator until the lost connection stands again, with his presence and the table locks of the open
    // windows. False when he gives up.
    bool Reconnect();

private:
    bool IsOperatorGone() const;

    std::unique_ptr<Database> connection_;
    LoginWay way_;
};

tdm &DM();
