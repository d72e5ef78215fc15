/*
 * Fills lists of printers from a source that can be asked again at any time. A list starts with
 * the names the source already knows, and asks anew when it is opened or found without a choice.
 * Every refill goes through Offer, which keeps the chosen name on the list.
 */
#include "screens/station/printer_choice.h"

#include "core/tdm.h"
#include "devices/printing/printers.h"
#include "rules/kitchen/printer_list.h"
#include "rules/kitchen/route_settings.h"
#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"

PrinterSource PrinterSource::OfStation(tdm &dm)
{
    // Holds a reference to dm, so it must outlive every copy of this source.
    return {[&dm] { return Printers::Names() + RouteSettings(dm).Addresses(); },
            "这台电脑还没有打印机。请先在系统里添加，做法见帮助“打印机”；添加后回到这里就能选用。"};
}

PrinterSource PrinterSource::OfNetwork(Database &db)
{
    return {[&db] { return PrinterList(db).Names(); }, "还没有网络打印机。请点击“设置网络打印机”添加。"};
}

PrinterChoice::PrinterChoice(const PrinterSource &source, const QString &none)
    : StoredChoice(source.known, none), source_(source)
{
}

Refusal PrinterChoice::Missing(const QString &text, ChoiceEdit *ways)
{
    // The known names may be stale by now, so the decision below rests on a fresh answer.
    AskAgain();
    if (count() > 0) return {text, this};
    if (!ways) return {source_.whenEmpty, this};
    // Saying yes selects the first entry of `ways`, whose caption is part of the question.
    return {source_.whenEmpty + "<br>现在先" + ways->itemText(0) + "吗？", this, [ways] { ways->setCurrentIndex(0); }};
}

void PrinterChoice::SetValue(const QString &name)
{
    Offer(source_.known, name);
    StoredChoice::SetValue(name);
}

void PrinterChoice::AskAgain() { Offer(source_.ask(), Value()); }

void PrinterChoice::Offer(QStringList names, const QString &chosen)
{
    // A chosen printer that the source doesn't name is appended; without this, refilling the list
    // could lose the stored choice.
    if (!chosen.isEmpty() && !names.contains(chosen)) names << chosen;
    SetNames(names);
}

void PrinterChoice::showPopup()
{
    // When asking fails, the error is shown and the list still opens with its former names.
    ShowErrorsOf([this] { AskAgain(); });
    StoredChoice::showPopup();
}
