/*
 * Asks for one special rate: the category or dish it applies to, the rate, and the conditions a
 * bill must meet. AddItem builds the field that suits the kind of rule and leaves a function in
 * item_ that reads it, so the rest of the dialog need not know which field it is. On saving, the
 * fields are written into rule_, and AskRule hands that back. Storing the rule is left to the
 * caller.
 */
#include "screens/discounts/tfagioplanedit.h"

#include "rules/catalogue/dish_categories.h"
#include "screens/catalogue/tfsearchfood.h"
#include "screens/discounts/unlikely_rate.h"

namespace {

// A kind outside 0 to 2 adds no text to the title, as value() then gives an empty string.
QString Title(int kind, tfagioplanedit::Occasion occasion)
{
    const QStringList kinds{"菜品大类特殊折扣", "菜品小类特殊折扣", "单个菜品项目殊折扣"};
    return (occasion == tfagioplanedit::Occasion::Add ? "新增加对" : "修改对") + kinds.value(kind) + "设置";
}

// Serves both kinds of category from the same tree; a kind other than BigCategory is treated as a
// small category.
std::vector<Option> Categories(Database &db, int kind)
{
    std::vector<Option> options;
    for (const Row &row : DishCategoryTree(db)) {
        const Option option = kind == DiscountRule::BigCategory
                                  ? Option{row.Text("cpdl_bh"), row.Text("cpdl_mc"), row.Id("big")}
                                  : Option{row.Text("cpxl_bh"), row.Text("cpxl_mc"), row.Id()};
        // Rows without a code are skipped, and so is a code equal to the one just added. A big
        // category comes once per small one in it, so 01, 01, 02 gives 01 and 02. This compares
        // with the last option alone and relies on equal codes standing next to each other.
        if (!option.code.isEmpty() && (options.empty() || options.back().code != option.code))
            options.push_back(option);
    }
    return options;
}

// A dish that has been deleted is to be chosen anew.
PickEdit *DishEdit(Database &db, const SeenRow &dish, const QString &name)
{
    // The missing name is the sign of a deleted dish: the field then starts empty even though the
    // rule still has a code, and the checks for an empty field apply.
    return new PickEdit(name.isEmpty() ? Option() : Option{dish.code, name, dish.id}, [&db] { return PickDish(db); });
}

} // namespace

tfagioplanedit::tfagioplanedit(Database &db, const DiscountRule &rule, Occasion occasion, const SetupVariant &variant)
    : EditDialog(Title(rule.kind, occasion), "折扣信息"), rule_(rule)
{
    SetFieldKeys(variant.fieldKeys);
    // This sets item_, which the rate check and the save function below call, so it must be done
    // before either can run.
    AddItem(db);
    auto *rate = AddField("折扣比例：", new RateEdit(rule.rate));
    AddNote("注：折扣比例中,1为不打折,0.8表示打八折,0表示免费。");

    AddGroup("使用上述折扣比例时，需要满足的条件内容设置");
    auto *fromAmount = AddField("", new TickEdit("消费金额满", rule.needsConsumption));
    auto *amount = AddFieldBeside(fromAmount, new MoneyEdit(rule.consumption));
    AddTextBeside(fromAmount, "元");
    auto *withDish = AddField("", new TickEdit("消费了", rule.needsDish));
    auto *dish = AddFieldBeside(withDish, DishEdit(db, rule.dish, rule.dishName));
    AddTextBeside(withDish, "这个项目");
    // Each tick switches the field beside it. The fields differ in type, so they are paired as
    // plain widgets; the first state is set directly because toggled reports changes only.
    for (const auto &[tick, field] : {std::pair<TickEdit *, QWidget *>(fromAmount, amount), {withDish, dish}}) {
        field->setEnabled(tick->Value());
        connect(tick, &QCheckBox::toggled, field, &QWidget::setEnabled);
    }

    // The dish counts only while its condition is ticked, so an empty field is accepted otherwise.
    Check(
        dish, [=] { return !withDish->Value() || !dish->Value().isEmpty(); },
        "执行折扣比例时要满足的指定的消费项目尚未设置！");
    Check(
        rate, [=] { return rate->Value() >= Rate{} && rate->Value() <= Rate::Whole(1); },
        "折扣比例的取值范围只能是0~1之间的数值！");
    Check(rate, [=, this] {
        // A change that leaves the rate alone raises no question. The occasion decides this and
        // not the id, so it also holds for a rule that was added but whose plan is not saved yet.
        return (occasion == Occasion::Change && rate->Value() == rule_.rate) ||
               IsRateMeant(rate->Value(), "打折项目[" + item_().name + "]", "折扣比例");
    });
    OnSave([=, this] {
        const Option item = item_();
        // The rule is built afresh, with only kind and id taken from the old one. A condition that
        // is no longer ticked thus falls back to its default values instead of keeping an old
        // amount or dish out of sight.
        rule_ = {.kind = rule_.kind,
                 .item = {item.code, item.id},
                 .itemName = item.name,
                 .rate = rate->Value(),
                 .id = rule_.id};
        rule_.needsConsumption = fromAmount->Value();
        if (rule_.needsConsumption) rule_.consumption = amount->Value();
        rule_.needsDish = withDish->Value();
        if (rule_.needsDish) {
            rule_.dish = dish->Chosen();
            rule_.dishName = dish->text();
        }
        return QString();
    });
}

// Adds a picker for a dish or a drop-down list for a category, and makes it required in both
// cases.
void tfagioplanedit::AddItem(Database &db)
{
    const QString caption = "打折项目：", missing = "打折项目尚未选择！";
    if (rule_.kind == DiscountRule::Dish) {
        auto *dish = AddField(caption, DishEdit(db, rule_.item, rule_.itemName));
        // The function keeps a pointer to the field and reads it when called, so it gives the
        // present choice and not the one at the start.
        item_ = [dish] { return Option{dish->Value(), dish->text(), dish->Chosen().id}; };
        Required(dish, missing);
    } else {
        auto *category = AddField(caption, new ChoiceEdit(Categories(db, rule_.kind), rule_.item.code));
        item_ = [category] { return Option{category->Value(), category->currentText(), category->Chosen().id}; };
        Required(category, missing);
    }
}

// rule_ is copied after Run has ended with a save, so the caller gets the new values; a cancel
// gives nothing.
std::optional<DiscountRule> tfagioplanedit::AskRule() { return Run() ? std::optional(rule_) : std::nullopt; }
