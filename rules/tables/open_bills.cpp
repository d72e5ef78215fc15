#include "rules/tables/open_bills.h"

void OpenBills::DropStrayLines() { db_.Execute("delete from c_bkkdmx where bkkdmx_bh = ''"); }
