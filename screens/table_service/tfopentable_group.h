#pragma once

#include "rules/table_service/front_screens.h"
#include "rules/tables/table_map.h"
#include "ui/forms/choice_dialog.h"

class FreeTables;
class PartyGrid;
class QCheckBox;
class QListWidget;

// Picks the tables of a party, and who looks after each.
class tfopentable_group : public ChoiceDialog {
public:
    explicit tfopentable_group(const PartyTask &task);

private:
    QWidget *MakeChoice();  // free tables, area by area
    QWidget *MakeBooking(); // or what has been booked
    QWidget *MakeParty();
    void ShowArea(int area);
    std::optional<QString> PickedAs(const QString &code) const; // as the party spells it; none when it is not picked
    void Press(const TTableInfo &table);
    void Save();

    const PartyTask &task_;
    const Rows employees_;
    TableMap map_;
    QListWidget *areas_ = nullptr;
    FreeTables *tables_;
    PartyGrid *party_;
    QCheckBox *orderNext_ = nullptr; // only where ordering can follow
};
