#pragma once

#include "core/database.h"
#include "core/rights.h"

#include <QPushButton>

// Fetches something from the head office while the window stays alive, has the page read anew, and says how it went.
// It is seen only while the chain-store link is on.
class DownloadButton : public QPushButton {
public:
    // `download` gets a connection of its own, and returns the words for its success.
    DownloadButton(const Right &right, const QString &caption, std::function<QString(Database &db)> download,
                   std::function<void()> reload);
};
