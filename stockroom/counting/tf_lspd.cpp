/*
 * Lists the counts put aside. The member chosen stays empty unless a row is picked, which lets a
 * caller tell leaving from choosing, and a sheet is deleted only after the caution is confirmed.
 */
#include "stockroom/counting/tf_lspd.h"

#include "stockroom/counting/count_list.h"
#include "ui/forms/boxes.h"

namespace stockroom {

TF_lspd::TF_lspd() : StockReport("临时盘点单", CountList(Stocktaking::Sheet))
{
    const Command choose = AddChoosing([this](const Row &sheet) { chosen = sheet; });
    const Command remove = RemovingRow([](const Row &sheet) {
        if (ShowCautionBox("确定要删除该盘点单吗？") == BoxAnswer::Confirmed)
            Stocktaking(DM().db).RemoveSheet(sheet.Id());
    });
    AddCommand(remove);
    OfferCommands(GetGrid(), {choose, remove});
    HideOutput();
    resize(900, 480);
    Query();
}

} // namespace stockroom
