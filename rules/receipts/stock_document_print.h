#pragma once

#include "core/tdm.h"
#include "rules/stock/stock_entry.h"

// Stock documents on their templates. Both show the preview, from which the operator prints.
void PrintStockEntry(tdm &dm, const StockEntry &entry);  // in the words of the form that it is entered on
void PrintStockDocument(tdm &dm, const QString &number); // a stored one of any type

ReportData SampleStockDocument(StockSeries series); // for the designer
