#pragma once

#include "ui/forms/edit_dialog.h"

class TickList;

// Picks small categories that earn no points.
class TF_hyjffa_jfcl : public EditDialog {
public:
    explicit TF_hyjffa_jfcl(Database &db);

    Rows Ask(); // bh and mc of those ticked; none when it was cancelled

private:
    TickList *categories_;
};
