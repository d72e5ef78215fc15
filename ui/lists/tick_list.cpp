#include "ui/lists/tick_list.h"

#include "core/made_row.h"
#include "ui/forms/commands.h"

#include <QMenu>

namespace {

Row Entry(const QString &code, const QString &name, bool isTicked)
{
    return MakeRow({{"code", code}, {"name", name}, {"ticked", isTicked}});
}

Row Retick(const Row &entry, bool isTicked) { return Entry(entry.Text("code"), entry.Text("name"), isTicked); }

std::vector<Column> TickColumns(const QString &caption)
{
    return {
        {.caption = "选择",
         .field = "ticked",
         .format = CheckBox{},
         .retyped = [](const Row &entry, Money typed) { return Retick(entry, typed != Money{}); }},
        {.caption = caption, .field = "name", .footer = Footer::Count},
    };
}

} // namespace

TickList::TickList(const QString &caption, const std::vector<Option> &options, const QStringList &ticked)
    : Grid(TickColumns(caption), "code")
{
    Rows rows;
    for (const Option &option : options) rows.push_back(Entry(option.code, option.name, ticked.contains(option.code)));
    SetRows(std::move(rows));

    auto *menu = new QMenu(this);
    OnCommand(menu->addAction("选择"), [this] { Tick(false, true); });
    OnCommand(menu->addAction("取消选择"), [this] { Tick(false, false); });
    menu->addSeparator();
    OnCommand(menu->addAction("选择全部"), [this] { Tick(true, true); });
    OnCommand(menu->addAction("全部取消"), [this] { Tick(true, false); });
    setContextMenuPolicy(Qt::CustomContextMenu);
    connect(this, &QWidget::customContextMenuRequested, menu, [this, menu](const QPoint &place) { menu->popup(mapToGlobal(place)); });
}

QStringList TickList::Value() const
{
    QStringList codes;
    for (const Row &entry : AllRows())
        if (entry.Flag("ticked")) codes << entry.Text("code");
    return codes;
}

void TickList::Tick(bool all, bool ticked)
{
    if (!all) {
        if (const auto entry = Current()) ReplaceCurrent(Retick(*entry, ticked));
        return;
    }
    Rows rows;
    for (const Row &entry : AllRows()) rows.push_back(Retick(entry, ticked));
    SetRows(std::move(rows));
}
