#pragma once

#include "core/tdm.h"

// Is "admin" logged in? What destroys records is his alone, whatever rights the others have.
inline bool IsAdministrator() { return DM().login.OperatorName.trimmed().compare("admin", Qt::CaseInsensitive) == 0; }
