/*
 * Works out which part of an amount due is dropped, by the house's printer.ini settings.
 */
#include "rules/settlement/round_off.h"

#include "core/station_settings.h"

RoundOffSetting RoundOffSetting::Read(const Settings &printer)
{
    return {PrinterIni::roundsToYuan.In(printer), PrinterIni::cutsDue.In(printer), PrinterIni::cutDigit.In(printer)};
}

Money RoundOff(Money due, const RoundOffSetting &setting)
{
    if (setting.autoround && due >= Money("-0.50")) return due - due.WholeYuan();
    // Cutting 86.40 to tens leaves 80 and returns 6.40; whole-yuan rounding, when set, goes first.
    if (setting.moneyround && due > Money{}) return due - due.CutTo(setting.moneyroundtype == 0 ? 10 : 100);
    return due - due.InFen();
}
