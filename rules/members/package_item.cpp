/*
 * Turns database rows into package items and back into rows for lists, and words an item briefly.
 * From and AsRow use the same column names, so a row made here can be read again.
 */
#include "rules/members/package_item.h"

#include "core/made_row.h"

PackageItem PackageItem::From(const Row &row)
{
    // The values follow the order of the fields in PackageItem. Swapping two of the same type
    // would still compile and mix them up.
    return {row.Text("bh"),    row.Text("mc"),  row.Amount("dj"), row.Flag("lx"), row.Flag("xcxs"),
            row.Int("xcxssl"), row.Int("dckc"), row.Text("bz"),   row.Id("dish"), row.Id()};
}

Row PackageItem::AsRow(qint64 id) const
{
    return MakeRow({{"id", id},
                    {"bh", dish},
                    {"mc", name},
                    {"dj", price},
                    {"lx", inMinutes},
                    {"lxmc", KindName()},
                    {"xcxs", isUnlimited},
                    {"xcxssl", amount},
                    {"dckc", eachTime},
                    {"bz", description},
                    {"dish", dishId}});
}

QString PackageItem::InShort() const
{
    const QString number = QString::number(amount);
    // Without a limit, amount counts days: 30 gives "啤酒30天内不限次", otherwise "啤酒30次".
    if (isUnlimited) return name + number + (inMinutes ? "天内不限时" : "天内不限次");
    return name + number + (inMinutes ? "分钟" : "次");
}

PackageItems PackageItemsOf(const Rows &rows)
{
    PackageItems items;
    for (const Row &row : rows) items.push_back(PackageItem::From(row));
    return items;
}
