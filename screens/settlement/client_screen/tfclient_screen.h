#pragma once

#include "rules/settlement/settlement.h"

#include <QWidget>

class FactsPanel;
class SettlementLines;
struct ClientScreenSettings;

// The second screen: pictures, a web page or videos, and beside them the bill that is being settled. It takes no keys.
class TFclient_screen : public QWidget {
public:
    TFclient_screen(const ClientScreenSettings &settings, QScreen &monitor);

    static TFclient_screen *Shown(); // null while there is none

    void SetBillShown(bool isShown) { bill_->setVisible(isShown); }
    void ShowLines(const Settlement &settlement);
    void ShowSums(const SettlementSums &sums);

private:
    QWidget *MakeBill();

    QWidget *bill_;
    SettlementLines *lines_;
    FactsPanel *sums_;
};

enum class ClientScreenMode { Start, Settling, Settled };

// Opens it where the settings ask for it and its monitor is plugged in. It stays until that changes, or until
// CloseClientScreen.
void ShowClientScreen(ClientScreenMode mode);
void CloseClientScreen();
