#pragma once

#include "core/tdm.h"

// What destroys records may only be done by "admin", whatever rights the others have.
inline bool IsAdministrator(const QString &operatorName)
{
    return operatorName.trimmed().compare("admin", Qt::CaseInsensitive) == 0;
}
inline bool IsAdministrator() { return IsAdministrator(DM().login.OperatorName); } // is he logged in?
