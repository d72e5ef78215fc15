/*
 * Lists suppliers and customers together, filtered by kind, text and whether disabled ones are
 * shown. To the commands of PartnerList it adds the import from a worksheet. The four commands are
 * offered both as buttons and on the grid, and a double click changes a row.
 */
#include "stockroom/partners/tf_kcgl_wldw.h"

#include "core/tdm.h"
#include "stockroom/common/choices.h"
#include "stockroom/partners/tf_inputcustomer.h"

namespace stockroom {

ReportPage::Description TF_kcgl_wldw::AllPartners()
{
    const auto rows = [](const Asked &asked) {
        PartnerFilter filter{.text = asked.text, .withDisabled = asked.ticked};
        // The index follows the order of the choice lists in .filters, here just one. 所有类型 yields
        // no number, so the kind stays unset and does not limit the list.
        if (const auto kind = NumberOrAll(asked.chosen[0])) filter.kind = Partner::Kind(*kind);
        return Partners(DM().db).List(filter);
    };
    return {
        .filters = {.lists = {{"单位类型：", "所有类型", PartnerKindOptions()}},
                    .search = searchCaption,
                    .tick = "显示禁用单位"},
        .lists = {{.columns = PartnerColumns({Summed("期初欠款", "wldw_qcje")}), .rows = rows, .key = "wldw_bh"}},
    };
}

TF_kcgl_wldw::TF_kcgl_wldw() : PartnerList("往来单位", AllPartners())
{
    // The supplier kind is only a proposal, which the dialog lets the user change.
    const Command add = Adding("增加", Partner::Supplier), change = Changing(), remove = Removing();
    const Command importSheet{"导入", "import", [this] {
                                  TF_InputCustomer().exec();
                                  // Queried however the dialog was closed, because rows may have
                                  // been imported before that.
                                  Query();
                              }};
    for (const Command &command : {add, change, remove, importSheet}) AddCommand(command);
    OfferCommands(GetGrid(), {add, change, remove, {}, importSheet, ExportCommand(), PrintCommand()});
    GetGrid().OnDoubleClick(change.run);
    Query();
}

} // namespace stockroom
