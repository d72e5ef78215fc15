/*
 * Lists partners of one kind and leaves the row taken in chosen, which stays empty if none is. The
 * kind both limits the query and is proposed for a partner added from here.
 */
#include "stockroom/partners/tf_cxwldw.h"

#include "core/tdm.h"

namespace stockroom {

ReportPage::Description TF_cxwldw::Usable(Partner::Kind kind)
{
    return {
        .filters = {.search = searchCaption},
        .lists = {{
            .columns = PartnerColumns(),
            .rows =
                [=](const Asked &asked) {
                    return Partners(DM().db).List({kind, asked.text});
                },
            .key = "wldw_bh",
        }},
    };
}

TF_cxwldw::TF_cxwldw(Partner::Kind kind) : PartnerList("查找往来单位", Usable(kind))
{
    AddChoosing([this](const Row &partner) { chosen = partner; });
    for (const Command &command : {Adding("添加", kind), Changing(), Removing()}) AddCommand(command);
    HideOutput();
    resize(960, 520);
    // Asked last, when Adding has already set the hint for an empty list.
    Query();
}

} // namespace stockroom
