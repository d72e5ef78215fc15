#pragma once

#include <QObject>

// Opens the help book on the page about the window in front.
void OpenHelpBook();

// F1 does it in every window, unless the window has another use for the key.
class HelpKey : public QObject {
public:
    static void Watch(); // from the first call on

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    HelpKey();
};
