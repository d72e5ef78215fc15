/*
 * Edits a new or an existing partner, told apart by IsNew() on its row. The fields are filled from
 * old, and shown() reads them back into a Partner. Saving passes on that state, the one from when
 * the dialog opened, and a text of all fields or of the changes.
 */
#include "stockroom/partners/tf_wldw_add.h"

#include "core/tdm.h"
#include "stockroom/common/choices.h"

#include <QRadioButton>

namespace stockroom {

TF_wldw_add::TF_wldw_add(const Partner &old) : EditDialog("添加往来单位", "单位信息", "保存(F5)")
{
    const bool isNew = old.row.IsNew();
    auto *kind = AddField("单位类型：", new ChoiceEdit(PartnerKindOptions(), QString::number(old.kind)));
    auto *name = name_ = AddField("单位名称：", new TextEdit(old.name));
    auto *person = AddField("联 系 人：", new TextEdit(old.contactPerson));
    auto *phone = AddField("联系电话：", new TextEdit(old.phone));
    auto *address = AddField("联系地址：", new TextEdit(old.address));
    auto *debt = AddField("期初欠款：", (new MoneyEdit(old.openingDebt))->AllowNegative());
    // The opening debt of an existing partner can be edited only while the partner is unused. A
    // new one is not looked up at all.
    debt->setEnabled(isNew || !Partners(DM().db).IsUsed(old.row.code));
    auto *remark = AddField("备注信息：", new MemoEdit(old.remark));
    auto *usable = AddField("单位状态：", new QRadioButton("可用"));
    auto *disabled = AddFieldBeside(usable, new QRadioButton("禁用"));
    (old.isUsable ? usable : disabled)->setChecked(true);
    auto *isDefault = AddField("", new TickEdit("该单位为默认单位", old.isDefault));

    Required(name, "单位名称不能为空，请重新输入！");
    // Keeps old.row, so the result still refers to the same record. The values go by position and
    // must follow the members of Partner.
    const auto shown = [=] {
        return Partner{old.row,
                       Partner::Kind(kind->Value().toInt()),
                       name->Value(),
                       person->Value(),
                       phone->Value(),
                       address->Value(),
                       debt->Value(),
                       isDefault->Value(),
                       usable->isChecked(),
                       remark->Value()};
    };
    LeaveLogToRule();
    // Both before and fields are captured now, while the fields show the old values. Read at
    // saving, they would equal the new state and no change would be found.
    OnSave([=, this, before = shown(), fields = ReadFields(*this)] {
        const ShownFields now = ReadFields(*this);
        return Partners(DM().db).Save(shown(), before, isNew ? AllText(now) : ChangesText(fields, now));
    });
    if (!isNew) return;
    // The kind is left as it is, so several partners of one kind can be entered in a row.
    OfferMore("保存后继续添加", [=] {
        for (TextEdit *field : {name, person, phone, address}) field->clear();
        remark->clear();
        debt->SetValue({});
        usable->setChecked(true);
        isDefault->setChecked(false);
        name->setFocus();
    });
}

void TF_wldw_add::showEvent(QShowEvent *event)
{
    EditDialog::showEvent(event);
    // A spontaneous event comes from the window system, as when a minimised window is restored;
    // the focus then stays where the user had it.
    if (!event->spontaneous()) name_->setFocus(Qt::TabFocusReason);
}

} // namespace stockroom
