/*
 * Asks the operator whether the menus that still have the old prices should take the new ones.
 * When there are no such menus, the answer is false and no box appears.
 */
#include "screens/catalogue/ask_menus.h"

#include "ui/forms/boxes.h"

namespace {

QString InWords(const PriceChanges &changes)
{
    // Several changes are told as a count, a single one as old and new price, leaving out a price
    // that stays the same. The list mustn't be empty, because front() is read below.
    if (changes.size() > 1) return "<br>共" + QString::number(changes.size()) + "道菜改了价格。";
    const auto told = [](const QString &name, Money before, Money now) {
        return before == now ? QString() : "<br>" + name + "：" + before.Text() + " → " + now.Text();
    };
    const PriceChange &dish = changes.front();
    return told("标准价", dish.price, dish.newPrice) + told("会员价", dish.memberPrice, dish.newMemberPrice);
}

} // namespace

std::optional<bool> AskWhetherMenusFollow(Sql &sql, const PriceChanges &changes)
{
    const QStringList menus = MenusWithOldPrices(sql, changes);
    if (menus.isEmpty()) return false;
    switch (ShowYesNoCancelBox("顾客按菜单上的价格付款。<br>菜单[" + menus.join("、") + "]也使用新价格吗？" +
                               InWords(changes))) {
    case BoxAnswer::Confirmed: return true;
    case BoxAnswer::No: return false;
    // Neither yes nor no: the caller has to tell this apart from false.
    default: return std::nullopt;
    }
}
