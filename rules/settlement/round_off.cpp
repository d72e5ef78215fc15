#include "rules/settlement/round_off.h"

RoundOffSetting RoundOffSetting::Read(const Settings &printer)
{
    return {printer.Flag("five", "autoround"), printer.Flag("five", "moneyround"), printer.Number("five", "moneyroundtype")};
}

Money RoundOff(Money due, const RoundOffSetting &setting)
{
    if (setting.autoround && due >= Money("-0.50")) return due - due.WholeYuan();
    if (setting.moneyround && due > Money{}) return due - due.CutTo(setting.moneyroundtype == 0 ? 10 : 100);
    return {};
}
