/*
 * Edits the printer, the titles and footers, the copies, the empty lines and the cash drawer of
 * the plain slips. The stored layout fills the fields, and saving builds a whole new layout from
 * them.
 */
#include "memberhall/tf_print_set.h"

#include "core/setting_log.h"
#include "devices/printing/printers.h"
#include "rules/receipts/member_slip_settings.h"
#include "ui/forms/typed_choice.h"

namespace memberhall {

TF_Print_Set::TF_Print_Set() : EditDialog("设置打印小票", "58毫米小票", "保存(F5)")
{
    const MemberSlipLayout stored = MemberSlipLayout::Read();
    auto *printer = AddField("打印机：", new TypedChoice); // a device, or a printer on the network, is typed
    printer->addItems(Printers::Names());
    // This follows addItems, because a combo box that was empty chooses its first entry when
    // entries are added. The stored name stands even if the list lacks it.
    printer->setEditText(stored.printer);
    auto *firstTitle = AddField("标题一：", new TextEdit(stored.title1));
    auto *secondTitle = AddField("标题二：", new TextEdit(stored.title2));
    auto *firstFooter = AddField("脚注一：", new TextEdit(stored.footer1));
    auto *secondFooter = AddField("脚注二：", new TextEdit(stored.footer2));
    auto *copies = AddField("打印份数：", new NumberEdit(stored.copies));
    auto *emptyLines = AddField("打印后空行：", new NumberEdit(stored.emptyLines));
    auto *drawer = AddField({}, new TickEdit("打印小票时打开钱箱", stored.opensDrawer));

    Check(
        printer, [=] { return !printer->Value().isEmpty(); }, "请选择打印机！");
    OnSave([=] {
        // The values follow the order of the layout's members, not that of the form: the drawer
        // comes before the copies. Two swapped texts would still compile.
        const MemberSlipLayout layout{printer->Value(),     firstTitle->Value(),   secondTitle->Value(),
                                      firstFooter->Value(), secondFooter->Value(), drawer->Value(),
                                      copies->Value(),      emptyLines->Value()};
        StoreInFiles([&] { layout.Write(); });
        return QString();
    });
}

} // namespace memberhall
