#include "rules/receipts/member_slip_settings.h"

#include "core/settings.h"

namespace {

const QString file = "SysSetup.ini", section = "hygl";

const std::pair<QString, MemberSlipKinds::Kind MemberSlipKinds::*> kinds[] = {
    {"zjhy", &MemberSlipKinds::zjhy}, {"hycz", &MemberSlipKinds::hycz}, {"hyjc", &MemberSlipKinds::hyjc}};
const std::pair<QString, QString MemberSlipLayout::*> texts[] = {{"dyj", &MemberSlipLayout::dyj},
                                                                 {"bt1", &MemberSlipLayout::bt1},
                                                                 {"bt2", &MemberSlipLayout::bt2},
                                                                 {"jz1", &MemberSlipLayout::jz1},
                                                                 {"jz2", &MemberSlipLayout::jz2}};
const std::pair<QString, int MemberSlipLayout::*> numbers[] = {{"sl", &MemberSlipLayout::sl},
                                                               {"kh", &MemberSlipLayout::kh}};

} // namespace

MemberSlipKinds MemberSlipKinds::Read()
{
    const Settings settings(file);
    MemberSlipKinds read;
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
    MemberSlipLayout read{.qx = settings.Flag(section, "qx")};
    for (const auto &[key, text] : texts) read.*text = settings.Text(section, key);
    for (const auto &[key, number] : numbers) read.*number = settings.Number(section, key, read.*number);
    return read;
}

void MemberSlipLayout::Write() const
{
    Settings settings(file);
    settings.WriteTogether([&] {
        settings.WriteFlag(section, "qx", qx);
        for (const auto &[key, text] : texts) settings.WriteText(section, key, this->*text);
        for (const auto &[key, number] : numbers) settings.WriteNumber(section, key, this->*number);
    });
}
