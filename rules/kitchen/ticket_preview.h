#pragma once

#include "rules/kitchen/ticket_styles.h"

// A sample ticket in this style, line by line. `samples` are the rows of c_xpsj.
QStringList TicketPreview(const TicketStyle &style, const Rows &samples);

Rows SampleLines(Sql &sql); // without dishes that were returned again
