#pragma once

#include <QStringList>

class QWidget;

// The settings hub, as the pages that it shows see it.
class ConfigHub {
public:
    virtual ~ConfigHub() = default;
    virtual void ShowHelp(const QStringList &lines) = 0; // the first one is the title
};

// Explains the page in the hub that shows it. A page in a window of its own tells nobody.
void NotifyConfigHub(const QWidget &page, const QStringList &lines);
