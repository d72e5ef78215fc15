#pragma once

#include "core/date_range.h"
#include "core/tdm.h"

// c_xtrz: the system log, for those who read it.
class LogBook {
public:
    explicit LogBook(tdm &dm) : dm_(dm) {}

    // The latest first. No name means everybody; in the text "%" and "_" are wildcards.
    Rows Find(const DateRange &days, const QString &operatorName, const QString &text) const;
    bool Clear(const DateRange &days); // asks first; false when nothing was done

private:
    tdm &dm_;
};
