/*
 * Edits one rule of a commission plan, either for whole bills or for one dish. The base class owns
 * the fields for employee type, way and value, and the derived constructors call AddFields and
 * AddValueCheck in the order their form needs. Rule() collects what is typed; it is virtual, so
 * checks and saving also see the dish where there is one.
 */
#include "screens/staff/commission_rule_dialog.h"

#include "screens/catalogue/tfsearchfood.h"
#include "screens/staff/tfemployee_lx_bm.h"
#include "ui/forms/boxes.h"
#include "ui/forms/offer_new.h"

CommissionRuleDialog::CommissionRuleDialog(Database &db, CommissionRules &rules, const QString &title,
                                           const QString &group, const CommissionRule &rule)
    : EditDialog((rule.id == 0 ? "" : "修改") + title, group), rules(rules), types_(db, GroupedBy::Type), old_(rule)
{
    LeaveLogToRule();
    // Rule() is called only on saving, when the derived object is complete. The old rule goes
    // along with the new one.
    OnSave([this] { return this->rules.Save(Rule(), old_); });
}

void CommissionRuleDialog::AddFields()
{
    // A function rather than a fixed list, so that OfferNew can read the types again after one has
    // been added.
    const auto types = [this] { return OptionsOf(types_.List(), "code", "name"); };
    type = AddField("员工类型：", new ChoiceEdit(types(), old_.employeeType.code));
    AddButtonBeside(type, "+", [=, this] { OfferNew(*type, tfemployee_lx_bm(types_, nullptr).Run(), types); });
    way_ = AddField("提成方式：",
                    new ChoiceEdit({{"0", "按消费金额"}, {"1", "按消费次数"}}, QString::number(old_.way)));
    // Negative input is let through here for both ways; AddValueCheck then limits the share, but
    // not the amount per count.
    value_ = AddField("提成比例：", (new MoneyEdit(old_.shareOrAmount))->AllowNegative());
    note_ = new ShownText({}, "caption");
    AddWide(note_);
    connect(way_, &QComboBox::currentIndexChanged, this, [this] { FollowWay(); });
    // The signal comes only with a change, so the caption and note for the preset way are set once
    // by hand.
    FollowWay();
    Required(type, "员工类型尚未选择！请检查！");
}

void CommissionRuleDialog::FollowWay()
{
    // The index is compared with the enum, so the choices must stay in the order of
    // CommissionRule::Way.
    const bool byAmount = way_->currentIndex() == CommissionRule::ByAmount;
    SetCaption(value_, byAmount ? "提成比例：" : "提成金额：");
    note_->setText(byAmount ? "注：0.08表示提成8%" : "");
}

void CommissionRuleDialog::AddValueCheck()
{
    const auto fits = [this] {
        // By amount, the value is a share of the bill: 0.08 passes, 1.5 is refused. By count it is
        // a sum of money, and 1.5 is accepted.
        const CommissionRule rule = Rule();
        return rule.way == CommissionRule::ByCount ||
               (rule.shareOrAmount >= Money() && rule.shareOrAmount <= Money::Whole(1));
    };
    Check(value_, fits, "提成比例的值应该在０~１之间！");
}

CommissionRule CommissionRuleDialog::Rule() const
{
    // Starts from the old rule, so whatever has no field here, such as the id, is kept.
    CommissionRule rule = old_;
    rule.employeeType = type->Chosen();
    rule.employeeTypeName = type->currentText();
    rule.way = CommissionRule::Way(way_->currentIndex());
    rule.shareOrAmount = value_->Value();
    return rule;
}

tfemployeeagio_zd::tfemployeeagio_zd(Database &db, CommissionRules &rules, const CommissionRule &rule)
    : CommissionRuleDialog(db, rules, "整单提成设置", "整单提成", rule)
{
    AddFields();
    Check(
        type, [this] { return !this->rules.HasTwin(Rule()); }, "本提成方案中已经添加有该类型员工的提成设置！");
    AddValueCheck();
}

tfemployeeagio_cp::tfemployeeagio_cp(Database &db, CommissionRules &rules, const CommissionRule &rule)
    : CommissionRuleDialog(db, rules, "菜品提成设置", "消费项目提成", rule)
{
    // Added before the common fields, so that the dish comes first in the form.
    dish_ = AddField("菜品名称：",
                     new PickEdit({rule.dish.code, rule.dishName, rule.dish.id}, [&db] { return PickDish(db); }));
    Required(dish_, "参与提成计算的菜品，尚未选择！");
    AddFields();
    // The message names the dish, so it is put together when the check fails, not when it is
    // registered.
    Check(dish_, [this] {
        if (!this->rules.HasTwin(Rule())) return true;
        ShowMessageBox("在本提成方案中，菜品[" + dish_->text() + "]已经有相应的员工类型提成设置！");
        return false;
    });
    AddValueCheck();
}

CommissionRule tfemployeeagio_cp::Rule() const
{
    CommissionRule rule = CommissionRuleDialog::Rule();
    rule.dish = dish_->Chosen();
    rule.dishName = dish_->text();
    return rule;
}
