#pragma once

#include "ui/forms/tfbaseform.h"

namespace stockroom {

// Opens the designer on the template of one series of documents.
class TF_report : public TFbaseform {
public:
    TF_report();
};

} // namespace stockroom
