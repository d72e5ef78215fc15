/*
 * Collects calls from the telephone box and passes them on one by one. The timer puts new numbers
 * at the end of waiting_, LogNext() has the first one logged, and Announce() takes it off and
 * starts the next. The call in work stays at the front until then, which both the success and the
 * failure path rely on.
 */
#include "bookings/calls/call_watch.h"

#include "core/clock.h"
#include "core/debug_log.h"
#include "core/setting.h"
#include "core/tdm.h"
#include "rules/bookings/caller_log.h"

namespace bookings {

namespace {
constexpr char switchFile[] = "SysSetup.ini";
constexpr Setting<bool> showsCalls{"F_yd_qtxx", "CheckBox1", true};
} // namespace

bool AreCallsShown() { return showsCalls.In(Settings(switchFile)); }

void SetCallsShown(bool areShown)
{
    Settings file(switchFile);
    showsCalls.Store(file, areShown);
}

CallWatch::CallWatch(std::function<void(const Call &)> announce)
    : box_(CallerIdBox::Library()), announce_(std::move(announce)), poller_(DM())
{
    poller_.onFailure = [this](const Error &error) {
        DebugLog("来电[" + waiting_.front().number + "]没有写入来电记录：" + error.Text());
        // An empty name: the call is still announced, as from an unknown customer.
        Announce({});
    };
    timer_.callOnTimeout([this] { Poll(); });
    timer_.start(std::chrono::seconds(1));
}

void CallWatch::Poll()
{
    for (const QString &number : box_.Poll()) waiting_.push_back({number, Now()});
    LogNext();
}

void CallWatch::LogNext()
{
    if (waiting_.empty()) return;
    // The call is copied, so that the database step doesn't touch waiting_. Only the inner
    // function, run afterwards, does.
    poller_.Ask([this, call = waiting_.front()](Database &db) {
        return [this, name = CallerLog(db).LogCall(call.number, call.when)] { Announce(name); };
    });
}

void CallWatch::Announce(const QString &name)
{
    Call call = waiting_.front();
    waiting_.pop_front();
    call.name = name;
    LogNext();
    if (AreCallsShown()) announce_(call);
}

} // namespace bookings
