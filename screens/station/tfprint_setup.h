#pragma once

#include "rules/kitchen/route_settings.h"
#include "ui/forms/tfbaseform.h"

#include <array>

class QTabWidget;
class SettingsPage;
class TicketPage;

// The settings of this front desk.
class tfprint_setup : public TFbaseform {
public:
    enum class Page { Receipts, Kitchen, DishCheck, Devices, Habits };

    explicit tfprint_setup(tdm &dm);
    tfprint_setup(tdm &dm, Page page); // for the setup wizard: it stays open after saving

private:
    void AddPage(SettingsPage *page, const QString &caption);
    void ShowPage();
    void Save();

    tdm &dm_;
    QTabWidget *tabs_;
    std::vector<SettingsPage *> pages_;
    std::array<TicketPage *, 2> tickets_; // kitchen, dish-check
    PrintType storedType_;
    bool staysOpen_ = false;
};

// Opens them for the operator, and starts the program anew if he wants that afterwards.
void ShowPrintSetup();
