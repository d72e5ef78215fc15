// Listens to modems with caller ID, one for each telephone line.
#include "devices/telephone_library.h"
#include "libraries/Telephone/modem.h"

#include <QList>

#include <deque>

namespace {
// A Modem can be neither copied nor moved, and a deque can grow without doing so.
std::deque<Modem> modems;
} // namespace

int SW_Init()
{
    // Destroying the old modems closes their ports before the same paths are used again.
    modems.clear();
    for (const QByteArray &path : qgetenv(Telephone::ModemsVariable).split(';'))
        if (!path.trimmed().isEmpty()) modems.emplace_back(path.trimmed());
    return SW_GetCount();
}

int SW_SetType(int type)
{
    for (Modem &modem : modems) modem.SetType(type);
    return SW_GetCount();
}

int SW_GetCount() { return int(modems.size()); }

int SW_ReceiveCID(int line, char *number)
{
    if (line < 0 || line >= SW_GetCount()) return Telephone::SkipOtherLines;
    const auto call = modems[line].NextCall();
    if (!call) return Telephone::NoCall;
    // The buffer needs room for LongestNumber characters and the final zero; longer numbers are
    // cut.
    qstrncpy(number, call->constData(), Telephone::LongestNumber + 1);
    return Telephone::NewCall;
}
