#pragma once

#include "rules/bookings/booking.h"
#include "ui/forms/edit_dialog.h"

class QTreeWidgetItem;

namespace bookings {

// All tables below their types, to be ticked.
class TF_Select_ct : public EditDialog {
public:
    TF_Select_ct();

    std::vector<BookedTable> Ticked() const;

private:
    std::vector<std::pair<BookedTable, QTreeWidgetItem *>> tables_;
};

} // namespace bookings
