/*
 * Reads the operator's stored rights at each tick and lets the rights in force follow them. The id
 * is taken anew each time, so a later login is followed too.
 */
#include "screens/staff/rights_watch.h"

RightsWatch::RightsWatch(tdm &dm, std::chrono::milliseconds interval)
    : rights_(OperatorRights::Read(dm.db, dm.login.OperatorId)), poller_(dm)
{
    poller_.onFailure = [](const Error &) {}; // whatever he does next tells him
    timer_.callOnTimeout([this, &dm] {
        poller_.Ask([this, &dm, id = dm.login.OperatorId](Database &db) -> Poller::Show {
            return [this, &dm, stored = OperatorRights::Read(db, id)] { rights_.Follow(stored, dm.login); };
        });
    });
    timer_.start(interval);
}
