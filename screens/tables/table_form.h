#pragma once

#include "rules/tables/areas.h"
#include "rules/tables/table_setup.h"
#include "rules/tables/table_types.h"
#include "ui/forms/edit_dialog.h"

// What the tabs of the table dialog have in common: type, area and seats.
class TableForm : public EditDialog {
public:
    void ReadPlaces();                // types and areas anew
    std::function<void()> onNewPlace; // after a type or an area was added here

protected:
    TableForm(const QString &group, const QString &mainButton, TableTypes &types, Areas &areas);

    void AddPlace(const DiningTable &table);
    void CheckPlace(const QString &noType, const QString &noArea);

    TableTypes &types_;
    Areas &areas_;
    ChoiceEdit *type_, *area_;
    NumberEdit *seats_;

private:
    void OfferNew(ChoiceEdit &field, const std::optional<QString> &code);
};
