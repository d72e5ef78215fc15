/*
 * Edits a discount plan: its bill rate, meal period, state, validity and three tabs of special
 * rates. The constructor reads the old terms, builds the fields from them, attaches the checks and
 * gives SaveTo a function that gathers the new terms. The rules are read once and shared out to
 * the tabs by kind. What is changed in the tabs stays there until that function collects it
 * together with the fields, so cancelling the dialog drops those changes too.
 */
#include "screens/discounts/tfagioplan.h"

#include "screens/discounts/discount_rules.h"
#include "screens/discounts/end_day_edit.h"
#include "screens/discounts/period_options.h"
#include "screens/discounts/unlikely_rate.h"
#include "ui/forms/boxes.h"

#include <QTabWidget>

tfagioplan::tfagioplan(Database &db, const Row *row, const SetupVariant &variant)
    : EditDialog(row ? "修改优惠方案" : "新增优惠方案", "优惠方案信息"), plans_(db)
{
    // A new plan starts with a bill rate of 1, which means no discount; a rate of 0 would make the
    // bill free.
    const DiscountPlanTerms old = row ? DiscountPlanTerms::From(*row)
                                      : DiscountPlanTerms{.plan = {.billRate = Rate::Whole(1)}};
    SetFieldKeys(variant.fieldKeys);

    auto *name = AddField("方案名称：", new TextEdit(old.plan.name));
    auto *rate = AddField("整单折扣比例：", new RateEdit(old.plan.billRate));
    AddTextBeside(rate, "0.8为八折");
    rate->setToolTip("整单折扣比例设置时：1表示不打折,0.8表示打八折,0表示免费。");
    auto *period = AddField("适用时段：", new ChoiceEdit(PeriodOptions(db, variant), old.mealPeriod.code));
    auto *state = AddField("方案状态：",
                           new ChoiceEdit({{"0", "正常启用"}, {"1", "停止使用"}}, old.isStopped ? "1" : "0"));
    NextColumn();
    auto *limited = AddField("", new TickEdit("本方案有有效期限 ", old.isLimitedInTime));
    auto *from = AddField("起始有效时间：", new DateEdit(old.firstDay));
    // A last day is passed on only for a plan that is limited in time, so otherwise the field
    // starts empty and has to be filled in once the limit is ticked.
    auto *until = AddField("失效时间：", new EndDayEdit(old.isLimitedInTime ? old.lastDay : QString()));
    for (DateEdit *day : {from, static_cast<DateEdit *>(until)}) {
        // The state is set by hand first, because toggled is emitted only when the tick changes.
        day->setEnabled(limited->Value());
        connect(limited, &QCheckBox::toggled, day, &QWidget::setEnabled);
    }

    const Rows rules = plans_.Rules({old.plan.code});
    auto *tabs = new QTabWidget;
    std::vector<DiscountRules *> kinds;
    for (const char *caption : {"对菜品大类特殊折扣　", "对菜品小类特殊折扣　", "对单个菜品项目特殊折扣　"}) {
        // The number of pages made so far is the kind of the next one: 0, 1, then 2. Reordering
        // the captions would therefore put rules under the wrong tab.
        kinds.push_back(new DiscountRules(db, int(kinds.size()), rules, variant));
        tabs->addTab(kinds.back(), caption);
    }
    tabs->setMinimumSize(760, 300);
    AddBelow(tabs);

    Required(name, "优惠方案名称尚未填写！");
    Check(name, [=, this] {
        // The plan's own code goes along with the name, so that keeping the name during a change
        // does not count as a clash.
        const bool taken = plans_.IsNameTaken(name->Value(), old.plan.code);
        if (taken) ShowMessageBox("优惠方案名称[" + name->Value() + "]已经存在。不允许保存！");
        return !taken;
    });
    // Both ends are allowed: 0 and 1 pass, while 1.2 and -0.1 are refused.
    Check(
        rate, [=] { return rate->Value() >= Rate{} && rate->Value() <= Rate::Whole(1); },
        "折扣比例的取值范围只能是0~1之间的数值！");
    Check(
        until, [=] { return !limited->Value() || !until->Value().isEmpty(); }, "请填写失效时间！");
    // One and the same day for start and end passes. An empty end would compare as too early,
    // which is why the check for a missing day is added before this one.
    Check(
        until, [=] { return !limited->Value() || from->Value() <= until->Value(); },
        "失效时间早于起始有效时间，该方案永远不会生效！");
    Check(rate, [=] {
        // An existing plan whose rate was left alone is not questioned again; a new plan or a
        // changed rate goes through IsRateMeant.
        return (row && rate->Value() == old.plan.billRate) ||
               IsRateMeant(rate->Value(), "本优惠方案[" + name->Value() + "]所涉及项目", "整单折扣比例");
    });
    SaveTo(plans_, [=] {
        DiscountPlanTerms terms{.plan = {old.plan.code, name->Value(), rate->Value(), {}},
                                .mealPeriod = period->currentIndex() < 0 ? old.mealPeriod // one of another program
                                                                         : period->Chosen(),
                                .isLimitedInTime = limited->Value(),
                                .firstDay = from->Value(),
                                .lastDay = until->Value(),
                                .isStopped = state->currentIndex() == 1,
                                .id = old.id};
        // The rules were left empty above and are filled here tab by tab: big categories, small
        // categories, dishes.
        for (const DiscountRules *kind : kinds) std::ranges::copy(kind->Value(), std::back_inserter(terms.plan.rules));
        return terms;
    });
}
