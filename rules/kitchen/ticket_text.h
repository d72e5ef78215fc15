#pragma once

#include "rules/kitchen/ticket_route.h"

#include <QDateTime>

// What stands above the dishes of a ticket.
struct TicketHead {
    TicketKind kind = TicketKind::Kitchen;
    QString title; // "增菜", "催菜", "退菜" …
    int number = 0;
    QString employee, table;
    int guests = 0;
    QDateTime time;
};

// The text of a print job, all copies in it. The printing side understands three marks: what stands between the first two "@"
// of a line is printed large, "打印条形码:" and a code is a barcode, "自动切纸" cuts the paper.
QString WholeTickets(const TicketHead &head, const TicketStyle &style, const TicketRoute &route, const std::vector<TicketLine> &lines,
                     bool largeRequests);
QString SingleTickets(const TicketHead &head, const TicketStyle &style, const TicketRoute &route, const std::vector<TicketLine> &lines);

QString WithoutEndBlanks(QString text); // control characters are blanks, too
