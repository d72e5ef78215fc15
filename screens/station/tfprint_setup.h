#pragma once

#include "core/tdm.h"
#include "ui/forms/tfbaseform.h"

#include <array>

class QTabWidget;
class SettingsPage;
class TicketPage;

// The settings of this front desk.
class tfprint_setup : public TFbaseform {
public:
    explicit tfprint_setup(tdm &dm);

private:
    void AddPage(SettingsPage *page, const QString &caption);
    void ShowPage();
    void ListPrinters();
    void Save();

    tdm &dm_;
    QTabWidget *tabs_;
    std::vector<SettingsPage *> pages_;
    std::array<TicketPage *, 2> tickets_; // kitchen, dish-check
};

// Opens them for the operator, and starts the program anew if he wants that afterwards.
void ShowPrintSetup();
