/*
 * Offers discount plans in a list and returns the one selected. Each entry carries the code and id
 * of its plan as item data, so Run can build its answer from the entry alone.
 */
#include "screens/table_service/tfagioset.h"

#include "core/quantities.h"
#include "ui/forms/entry_fields.h"

#include <QGridLayout>
#include <QListWidget>

namespace {
enum Role { codeRole = Qt::UserRole, idRole };
}

tfagioset::tfagioset(const QString &table, const Rows &plans, const QString &current, const QString &agreed)
    : ChoiceDialog("优惠预设"), list_(new QListWidget)
{
    auto *top = new QGridLayout;
    AddRow(top, "餐台名称：", new ShownText(table));
    Page().addLayout(top);

    const auto offer = [&](const SeenRow &plan, const QString &name) {
        auto *entry = new QListWidgetItem(name, list_);
        entry->setData(codeRole, plan.code);
        entry->setData(idRole, plan.id);
        if (SameCode(plan.code, current)) list_->setCurrentItem(entry);
    };
    // Offered first to stand on top; it is preselected when the current code is "*".
    offer({"*"}, "无");
    for (const Row &plan : plans) offer(SeenRow::From(plan, "yhfa_bh"), plan.Trimmed("yhfa_mc"));
    list_->setMinimumSize(320, 280);
    Page().addWidget(list_, 1);
    if (!agreed.isEmpty()) {
        auto *note = new ShownText("预订时约定了价格，不参加优惠：" + agreed, "caption");
        note->setWordWrap(true);
        Page().addWidget(note);
    }

    AddLastButtons([this] { accept(); });
}

std::optional<SeenRow> tfagioset::Run()
{
    list_->setFocus();
    // The selection is asked, not the current item, since a list that gets the focus may make an
    // entry current without selecting it.
    if (exec() != Accepted || list_->selectedItems().isEmpty()) return {};
    const QListWidgetItem &chosen = *list_->selectedItems().front();
    return SeenRow{chosen.data(codeRole).toString(), chosen.data(idRole).toLongLong()};
}
