/*
 * Dialog for adding or changing one service fee plan. The amount field serves both as money and as
 * a ratio, depending on the chosen kind, so its caption, its currency sign and its checks all
 * follow that choice. A ratio outside 0 to 1 is refused, while an unusually high one is only asked
 * about.
 */
#include "screens/basics/tfserviceplan.h"

#include "ui/forms/option_lists.h"

#include <QHBoxLayout>

namespace {

// Puts the sign inside the field and moves the typed text right by the sign's width. The caller
// gets the label so that it can hide it.
QLabel *AddCurrencySign(MoneyEdit *field)
{
    auto *sign = new QLabel("￥");
    auto *inside = new QHBoxLayout(field);
    inside->setContentsMargins(6, 0, 0, 0);
    inside->addWidget(sign, 0, Qt::AlignLeft);
    field->setTextMargins(sign->sizeHint().width(), 0, 0, 0);
    return sign;
}

} // namespace

tfserviceplan::tfserviceplan(ServiceFeePlans &plans, const Row *row)
    : EditDialog(row ? "修改服务方案" : "新增服务方案", "服务费方案")
{
    const ServiceFeePlan old = row ? ServiceFeePlan::From(*row) : ServiceFeePlan();
    const std::vector<Option> kinds = NamedOptions(ServiceFee::Captions());

    auto *name = AddField("方案名称：", new TextEdit(old.name));
    // A new plan has no basis yet, so it starts with the first kind.
    auto *kind = AddField("计费方式：", new ChoiceEdit(kinds, row ? old.fee.basis : kinds.front().code));
    auto *amount = AddField("每台金额：", new MoneyEdit(old.fee.charge));
    auto *cap = AddField("封顶金额：", new MoneyEdit(old.fee.cap));
    AddNote("注：按消费金额计费时填比例，0.1表示10%。");
    auto *stopped = AddField("", new TickEdit("停用该方案", old.fee.isStopped));
    auto *remark = AddField("备    注：", new TextEdit(old.remark));

    AddCurrencySign(cap);
    QLabel *sign = AddCurrencySign(amount);
    // The captions go by position and must follow the order of ServiceFee::Captions(). A position
    // without a caption gets the first one.
    const auto nameAmount = [=, this] {
        const QStringList captions{"每台金额：", "每人金额：", "计费比例：", "小时金额：", "计费金额："};
        SetCaption(amount, captions.value(kind->currentIndex(), captions.front()));
        sign->setVisible(kind->Value() != "按消费金额");
    };
    connect(kind, &QComboBox::currentIndexChanged, this, nameAmount);
    // The signal comes only with a change, so the kind shown at the start needs this call.
    nameAmount();

    Required(name, "方案名称尚未填写！");
    // Both limits are allowed, and the other kinds pass unchecked.
    const auto fits = [=] {
        return kind->Value() != "按消费金额" || (amount->Value() >= Money{} && amount->Value() <= Money::Whole(1));
    };
    Check(amount, fits, "计费比例的取值范围只能是0~1之间的数值！0.1表示10%。");
    // Asks about ratios above 0.3, but not when an existing plan keeps its kind and ratio. For 0.5
    // the question says that 100元 spent cost 50元 more.
    AskUnlikely([=]() -> std::vector<Unlikely> {
        const Money mostUsual("0.3"), rate = amount->Value();
        const bool isAsBefore = row && rate == old.fee.charge && kind->Value() == old.fee.basis;
        if (kind->Value() != "按消费金额" || rate <= mostUsual || isAsBefore) return {};
        return {{amount, "计费比例为" + rate.Shortest() + "，消费100元要加收[" + name->Value() + "]" +
                             rate.Times(Quantity::Whole(100)).Shortest() + "元。"}};
    });
    SaveTo(plans, [=] {
        return ServiceFeePlan{
            old.row, name->Value(), remark->Value(), {kind->Value(), amount->Value(), cap->Value(), stopped->Value()}};
    });
}
