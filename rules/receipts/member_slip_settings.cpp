/*
 * Loads and saves the settings of members' slips in one section of an ini file. Tables pair each
 * key with a pointer to the member it fills, and Read and Write loop over the same tables, so the
 * two can't drift apart in their keys. A new setting of a listed type needs its member and a row
 * here.
 */
#include "rules/receipts/member_slip_settings.h"

#include "core/settings.h"

namespace {

const QString file = "SysSetup.ini", section = "hygl";

// Each kind has two keys: "hycz" says whether the slip is printed, "hyczlx" on which paper.
// MemberSlip starts its templates' names with the same three words.
const std::pair<QString, MemberSlipKinds::Kind MemberSlipKinds::*> kinds[] = {
    {"zjhy", &MemberSlipKinds::newMember}, {"hycz", &MemberSlipKinds::topUp}, {"hyjc", &MemberSlipKinds::package}};
const std::pair<QString, QString MemberSlipLayout::*> texts[] = {{"dyj", &MemberSlipLayout::printer},
                                                                 {"bt1", &MemberSlipLayout::title1},
                                                                 {"bt2", &MemberSlipLayout::title2},
                                                                 {"jz1", &MemberSlipLayout::footer1},
                                                                 {"jz2", &MemberSlipLayout::footer2}};
const std::pair<QString, int MemberSlipLayout::*> numbers[] = {{"sl", &MemberSlipLayout::copies},
                                                               {"kh", &MemberSlipLayout::emptyLines}};

} // namespace

MemberSlipKinds MemberSlipKinds::Read()
{
    const Settings settings(file);
    MemberSlipKinds read;
    // The braces fill Kind in the order of its fields, prints and then paper, so that order
    // matters.
    for (const auto &[key, kind] : kinds)
        read.*kind = {settings.Flag(section, key), settings.Number(section, key + "lx")};
    return read;
}

void MemberSlipKinds::Write() const
{
    Settings settings(file);
    settings.WriteTogether([&] {
        for (const auto &[key, kind] : kinds) {
            settings.WriteFlag(section, key, (this->*kind).prints);
            settings.WriteNumber(section, key + "lx", (this->*kind).paper);
        }
    });
}

MemberSlipLayout MemberSlipLayout::Read()
{
    const Settings settings(file);
    // The only flag of the layout, so it is read and written by name, outside the tables.
    MemberSlipLayout read{.opensDrawer = settings.Flag(section, "qx")};
    for (const auto &[key, text] : texts) read.*text = settings.Text(section, key);
    // The member's initial value is handed over as the fallback, so the defaults of 1 copy and 10
    // empty lines are kept in the struct alone.
    for (const auto &[key, number] : numbers) read.*number = settings.Number(section, key, read.*number);
    return read;
}

void MemberSlipLayout::Write() const
{
    Settings settings(file);
    settings.WriteTogether([&] {
        settings.WriteFlag(section, "qx", opensDrawer);
        for (const auto &[key, text] : texts) settings.WriteText(section, key, this->*text);
        for (const auto &[key, number] : numbers) settings.WriteNumber(section, key, this->*number);
    });
}
