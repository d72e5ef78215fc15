#pragma once

#include <QStringList>

// Takes the place of the library SMS while it lives: a gateway that has a balance, changes passwords and forbids a
// word. Its account is "house"; it refuses numbers that begin with 199 and texts with "发票".
class PlayedGateway {
public:
    PlayedGateway();
    ~PlayedGateway();

    QString password = "secret";
    bool isLoggedIn = false;
    QStringList sent; // "numbers text"
};
