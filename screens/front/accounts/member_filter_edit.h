#pragma once

#include "ui/forms/entry_fields.h"

// Narrows a list to one member, who is picked by card number or name. Emptied, it stands for every member.
class MemberFilterEdit : public PickEdit {
public:
    explicit MemberFilterEdit(Database &db);

    std::function<void()> onChanged;

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    void Take(const Option &member);
};
