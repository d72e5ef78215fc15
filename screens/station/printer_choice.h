#pragma once

#include "screens/station/refusal.h"
#include "screens/station/stored_choice.h"

class ChoiceEdit;
class Database;
class tdm;

// Where lists get their printers from. The print service may be slow, so a window asks it once for all of them.
struct PrinterSource {
    std::function<QStringList()> ask;
    QString whenEmpty; // what the operator has to do then
    QStringList known = ask();

    static PrinterSource OfStation(tdm &dm);      // with the folders and addresses that its settings name
    static PrinterSource OfNetwork(Database &db); // the print monitor's
};

// A list of printers. One that was added meanwhile is on it as soon as somebody opens the list. The one that is set
// stays so, whether or not the print service names it at the moment.
class PrinterChoice : public StoredChoice {
public:
    explicit PrinterChoice(const PrinterSource &source, const QString &none = {});

    void SetValue(const QString &name);
    void AskAgain();

    // Why it can't stay without a choice. While there is no printer at all, the first of these ways to print, which is
    // not to, is offered.
    Refusal Missing(const QString &text, ChoiceEdit *ways = nullptr);

    void showPopup() override;

private:
    void Offer(QStringList names, const QString &chosen);

    PrinterSource source_;
};
