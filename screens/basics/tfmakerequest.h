#pragma once

#include "rules/catalogue/cooking_requests.h"
#include "ui/forms/edit_dialog.h"

// One cooking request.
class tfmakerequest : public EditDialog {
public:
    tfmakerequest(CookingRequests &requests, const Row *row); // no row: a new one
};
