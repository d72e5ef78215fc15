#pragma once

#include "rules/kitchen/ticket_styles.h"
#include "screens/station/stored_choice.h"

// The styles for receipts, or for one kind of ticket. The last entry opens their editor.
class StyleCombo : public StoredChoice {
public:
    StyleCombo(std::function<QStringList()> names, std::function<void(const QString &style)> edit);
    StyleCombo(Database &db, TicketKind kind);

    std::function<void()> onChanged = [] {}; // another style is chosen, or the editor has closed

private:
    void EditStyles();

    std::function<QStringList()> names_;
    std::function<void(const QString &style)> edit_;
    QString shown_; // the style that was chosen last
};
