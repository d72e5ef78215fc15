#pragma once

#include "rules/kitchen/ticket_route.h"

#include <QDateTime>

// What stands above the dishes of a ticket.
struct TicketHead {
    TicketKind kind = TicketKind::Kitchen;
    QString title;        // "增菜", "催菜", "退菜" …
    bool isHurry = false; // its lines say how often the guests have asked
    int number = 0;
    QString employee, table;
    int guests = 0;
    QDateTime time;
};

// What the text of a print job says to the printing side, besides that it prints large between the first two "@" of a
// line.
inline const QString barcodeMark = "打印条形码:"; // the code follows
inline const QString cutMark = "自动切纸";

// The text of a print job, all copies in it.
QString WholeTickets(const TicketHead &head, const TicketStyle &style, const TicketRoute &route,
                     const std::vector<TicketLine> &lines, bool largeRequests);
QString SingleTickets(const TicketHead &head, const TicketStyle &style, const TicketRoute &route,
                      const std::vector<TicketLine> &lines);

QString WithoutEndBlanks(QString text); // control characters are blanks, too
