#pragma once

#include "core/clock.h"
#include "core/login_state.h"
#include "core/settings.h"
#include "rules/kitchen/ticket_line.h"
#include "rules/kitchen/ticket_styles.h"
#include "rules/tables/open_bills.h"

// What the kitchen, or the pass, must know of a bill.
struct KitchenNews {
    TicketKind kind = TicketKind::Kitchen;
    QString title;               // "增菜", "催菜", "退菜" …
    bool isHurry = false;        // then it says how often the guests have asked for each dish
    bool hasNewRequests = false; // for dishes that it knows already
    std::vector<TicketLine> lines;
    QString table; // as printed; empty: the bill's display name
};

// Tickets for the kitchen and for the pass, where served dishes are ticked off.
class KitchenTickets {
public:
    KitchenTickets(const LoginState &login, const Settings &printer) : login_(login), printer_(printer) {}

    // Writes the print jobs (c_xpdl) together with what they tell of, so that no order is lost on its way. Answers
    // their ids. The commit sends them on their way, if this program prints tickets.
    std::vector<qint64> Queue(Transaction &change, const OpenBill &bill, const KitchenNews &news,
                              const QDateTime &now = Now()) const;

private:
    const LoginState &login_;
    const Settings &printer_;
};
