/*
 * Fills a dialog with the number and serial port of a base station, checks both and saves them
 * through the given BaseStations. The checks and the saving read the fields through one function,
 * so they judge and store the same values.
 */
#include "screens/basics/tfwirebase_edit.h"

#include "ui/forms/boxes.h"
#include "ui/forms/option_lists.h"

tfwirebase_edit::tfwirebase_edit(BaseStations &bases, const Row *row)
    : EditDialog(row ? "修改无线基站信息" : "新增无线基站信息", "无线基站设置")
{
    const BaseStation old = row ? BaseStation::From(*row) : BaseStation();

    auto *number = AddField("基站编号：", new CodeEdit(row ? QString::number(old.number) : QString()));
    // The number can be typed only for a new station; afterwards it is fixed.
    number->setEnabled(!row);
    auto *port = AddField("连接端口：",
                          new ChoiceEdit(NamedOptions(SerialPortNames(BaseStation::ports)), old.serialPort));
    const auto entered = [=] {
        // With no port chosen in the list, the old one is kept instead of being overwritten with
        // an empty text.
        return BaseStation{old.id, number->Value().toInt(), port->currentIndex() < 0 ? old.serialPort : port->Value()};
    };

    // toInt gives 0 for an empty text or for letters, so these fail at the lower bound.
    Check(
        number, [=] { return entered().number >= 1 && entered().number <= BaseStation::highestNumber; },
        "基站编号设置不正确。编号应该是1~9的数字！");
    // The message depends on what was entered, so the check shows it itself. An existing station
    // has its number disabled, and the check then belongs to the port.
    Check(row ? static_cast<QWidget *>(port) : number, [=, &bases] {
        const bool taken = bases.IsTaken(entered());
        if (taken) ShowMessageBox(entered().TakenText());
        return !taken;
    });
    OnSave([=, &bases] {
        bases.Save(entered());
        return old.id;
    });
}
