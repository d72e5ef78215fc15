#pragma once

#include "core/database.h"
#include "ui/forms/choice_dialog.h"

class Grid;
class TextEdit;

// Whom the operator has picked: staff numbers and names, in the order of the staff list.
struct PickedEmployees {
    QStringList codes, names;
};

// Picks employees by number or name. A few letters and Enter are enough.
class EmployeePicker : public ChoiceDialog {
public:
    enum Many { One, Several };
    EmployeePicker(const QString &title, Many many, const Rows &employees, const QStringList &chosen);

    std::optional<PickedEmployees> Run(const QString &typed = {}); // begins with this text in the search box

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void Filter();
    void Search();      // Enter in the search box
    void TakeCurrent(); // ticks the current row and confirms
    void Confirm();     // Enter or a double click in the list

    Many many_;
    bool nobody_ = false;
    bool ticked_ = false; // by hand: from then on only what is ticked counts
    TextEdit *search_;
    Grid *list_;
};
