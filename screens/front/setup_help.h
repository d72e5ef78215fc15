#pragma once

#include <QTextEdit>

// What the list in front of a settings page is for. It stands at the right of the page.
class SetupHelp : public QTextEdit {
public:
    SetupHelp();

    void ShowLines(const QStringList &lines);
};
