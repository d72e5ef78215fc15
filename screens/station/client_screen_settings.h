#pragma once

#include "core/settings.h"

class QScreen;

// printer.ini [six]: the second screen, which faces the guests.
struct ClientScreenSettings {
    enum class Content { Pictures, WebPage, Videos };
    enum class Bill { WhileSettling, Always, Never };

    bool isUsed = false;
    int monitor = -1; // its place among those that aren't the primary one
    Content content = Content::Pictures;
    Bill bill = Bill::WhileSettling;
    QString pictureFolder = {};
    int seconds = 5; // for each picture
    QString page = {}, videoFolder = {};
    int videoSize = 0; // only kept

    static ClientScreenSettings Read(const Settings &printer);
    void Write(Settings &printer) const; // while it isn't used, the other choices stay as they are

    static QList<QScreen *> Monitors(); // to choose from
    QScreen *Screen() const;            // null: it isn't used, or isn't plugged in
};
