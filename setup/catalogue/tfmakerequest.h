#pragma once

#include "rules/catalogue/cooking_requests.h"
#include "ui/edit_dialog.h"

// One cooking request.
class tfmakerequest : public EditDialog {
public:
    tfmakerequest(CookingRequests &requests, const Row *row); // no row: a new one
};
