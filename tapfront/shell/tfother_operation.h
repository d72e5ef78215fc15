#pragma once

#include "ui/forms/tfbaseform.h"

namespace tapfront {

// What doesn't belong to one table. It stays open while these functions run.
class TFother_operation : public TFbaseform {
public:
    TFother_operation();
};

} // namespace tapfront
