/*
 * Shows a dish's ordered, served and waiting quantities from one row and asks for an amount;
 * ServingCheck supplies the figure the field is built with and judges what was typed.
 */
#include "frontdesk/serving/tfcheckfood_num.h"

tfcheckfood_num::tfcheckfood_num(ServingAction action, const Row &row)
    : TillDialog(action == ServingAction::TakeBack ? "撤销划菜" : "出品划菜", "划菜数量")
{
    const bool back = action == ServingAction::TakeBack;
    AddField("餐台名称：", new ShownText(row.Trimmed("ctmc")));
    AddField("项目名称：", new ShownText(row.Trimmed("cpmc"), "header"));
    AddField("项目单位：", new ShownText(row.Trimmed("cpdw")));
    AddField("消费数量：", new ShownText(row.Quantity("cphcsl").Text()));
    AddField("已上数量：", new ShownText(row.Quantity("ycphcsl").Text(), back ? "alarm" : "")); // the limit stands out
    AddField("待上数量：", new ShownText(row.Quantity("dcphcsl").Text(), back ? "" : "alarm"));
    quantity_ = AddField(back ? "撤销数量：" : "上菜数量：",
                         (new QuantityEdit(ServingCheck::MostFor(action, row)))->AllowNegative());
    OnEnterIn(quantity_);
    // Captured by value: this runs at saving, long after the constructor's reference to the row
    // has gone.
    OnSave([=, this] {
        Refuse(quantity_, ServingCheck::WhyNot(action, row, quantity_->Value()));
        return QString();
    });
}
