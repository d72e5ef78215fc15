#pragma once

#include "core/database.h"
#include "core/remote/link_settings.h"

// The house has taken this number at its head office, and this station's settings name it.
inline void JoinChain(Sql &house, const LinkSettings &link)
{
    link.Write();
    house.Execute("insert into c_bdxx values ($1, $2) on conflict do nothing", link.FdID, link.FdName);
}
