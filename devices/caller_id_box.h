#pragma once

#include "devices/telephone_library.h"

#include <QStringList>

// Who is calling. The modems, one for each line, stand in special.ini: [devices] Telephone=/dev/ttyACM0;/dev/ttyACM1
class CallerIdBox {
public:
    struct Functions {
        decltype(&SW_Init) init;
        decltype(&SW_SetType) setType;
        decltype(&SW_GetCount) getCount;
        decltype(&SW_ReceiveCID) receive;
    };
    static Functions Library(); // throws when it isn't installed

    explicit CallerIdBox(const Functions &functions);

    int Lines() const { return functions_.getCount(); }
    QStringList Poll() const; // asks each line once: the numbers of the new calls, an empty one where it is withheld

private:
    Functions functions_;
};
