#pragma once

#include "rules/kitchen/ticket_styles.h"
#include "screens/station/stored_choice.h"

// The styles for one kind of ticket. The last entry opens their editor.
class StyleCombo : public StoredChoice {
public:
    StyleCombo(Database &db, TicketKind kind);

    void showPopup() override;

private:
    void EditStyles();

    Database &db_;
    TicketKind kind_;
    QString shown_; // before the list was opened
};
