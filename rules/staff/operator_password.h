#pragma once

#include "core/database.h"

// Is it his? `who` is his row of c_czy. Guessing takes time.
bool IsPasswordOf(const Row &who, const QString &typed);
