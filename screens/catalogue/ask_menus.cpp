#include "screens/catalogue/ask_menus.h"

#include "ui/forms/boxes.h"

std::optional<bool> AskWhetherMenusFollow(Sql &sql, const PriceChange &change)
{
    const QStringList menus = change.MenusWithOldPrices(sql);
    if (menus.isEmpty()) return false;
    const auto told = [](const QString &name, Money before, Money now) {
        return before == now ? QString() : "<br>" + name + "：" + before.Text() + " → " + now.Text();
    };
    switch (ShowYesNoCancelBox("顾客按菜单上的价格付款。<br>菜单[" + menus.join("、") + "]也使用新价格吗？" +
                               told("标准价", change.price, change.newPrice) +
                               told("会员价", change.memberPrice, change.newMemberPrice))) {
    case BoxAnswer::Confirmed: return true;
    case BoxAnswer::No: return false;
    default: return std::nullopt;
    }
}
