/*
 * Shows options as grid rows with a tick box, keyed by their code, and reads the result back from
 * the rows that are ticked.
 */
#include "ui/lists/tick_list.h"

#include "core/made_row.h"
#include "ui/forms/popup_menu.h"

TickList::TickList(const QString &caption, const std::vector<Option> &options, const QStringList &ticked)
    : Grid({{"选择", "ticked", CheckBox{}}, {caption, "name", PlainText{}, Footer::Count}}, "code")
{
    LetTick({.byRow = false, .byEnter = false});
    Rows rows;
    // A ticked code without an option gets no row: with A and C ticked but only A and B offered,
    // Value() gives A alone.
    for (const Option &option : options)
        rows.push_back(MakeRow({{"id", option.id},
                                {"code", option.code},
                                {"name", option.name},
                                {"ticked", ticked.contains(option.code)}}));
    SetRows(std::move(rows));

    OfferMenu(*this, [this](PopupMenu &menu) {
        menu.Add("选择", [this] { TickCurrent(true); });
        menu.Add("取消选择", [this] { TickCurrent(false); });
        menu.addSeparator();
        menu.Add("选择全部", [this] { TickAll(true); });
        menu.Add("全部取消", [this] { TickAll(false); });
    });
}

QStringList TickList::Value() const { return TextsOf(Ticked(), "code"); }

std::vector<SeenRow> TickList::Chosen() const
{
    std::vector<SeenRow> chosen;
    for (const Row &entry : Ticked()) chosen.push_back(SeenRow::From(entry, "code"));
    return chosen;
}

void TickList::TickCurrent(bool ticked)
{
    // ToggleCurrent() merely flips the tick, so a row that already has the wanted one is left
    // alone.
    if (const auto entry = Current(); entry && entry->Flag("ticked") != ticked) ToggleCurrent();
}
