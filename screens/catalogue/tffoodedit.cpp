/*
 * Edits one dish or set menu in three columns of fields with a component grid below. The
 * constructor builds the fields from a Dish, brings the visible ones into line with pricing and
 * kind, and then reads everything back as the state to compare with. From then on the widgets hold
 * the data: checks, the menu question and saving each call Entered for a fresh Dish. After a new
 * dish is saved the same dialog can go on with the next one, keeping some settings and warning
 * about them.
 */
#include "screens/catalogue/tffoodedit.h"

#include "core/rights.h"
#include "rules/catalogue/dish_categories.h"
#include "rules/catalogue/hour_plans.h"
#include "rules/catalogue/unlikely_prices.h"
#include "rules/stock/goods_units.h"
#include "screens/basics/tfhourplan.h"
#include "screens/catalogue/ask_menus.h"
#include "screens/catalogue/category_edit.h"
#include "screens/catalogue/member_price.h"
#include "screens/catalogue/tffoodcontain.h"
#include "screens/catalogue/tfgoodsunit.h"
#include "screens/setup_rights.h"
#include "ui/forms/boxes.h"
#include "ui/forms/click_selects.h"
#include "ui/forms/commands.h"
#include "ui/forms/offer_new.h"
#include "ui/lists/grid.h"
#include "ui/theme/theme.h"

#include <QSignalBlocker>

// The dish is read again by its code, and the list row serves only when it is no longer found.
// Handing over to the private constructor lets all fields be filled from one finished Dish.
tffoodedit::tffoodedit(Database &db, const Row *row)
    : tffoodedit(db, row, row ? Dishes(db).Find(row->Text("cpxx_bh")).value_or(Dish::From(*row)) : Dish())
{
}

// The proposed code is asked from dishes_, so that member has to stay declared before
// proposedCode_ in the class.
tffoodedit::tffoodedit(Database &db, const Row *row, const Dish &old)
    : EditDialog(row ? "修改菜品信息" : "新增菜品信息", "菜品项目信息"), db_(db), dishes_(db), isNew_(!row),
      id_(old.id), proposedCode_(row ? QString() : dishes_.ProposedCode())
{
    AddNames(old);
    NextColumn();
    AddPrices(old);
    NextColumn();
    AddKinds(old);
    AddGroup("菜品项目组合成份");
    AddComponents(old);
    AddNote("说明：若考虑使用点菜宝设备点菜，则菜品编号建议用数字编号，最长不能超过5位数字，且不要以0开头。");
    // The signals connected above fire only on a change, so the first state must be set by hand.
    // Both calls need widgets made by the Add methods, the note and the tick boxes among them, and
    // have to come after these.
    ShowPricing();
    ShowSetMenu();
    AddChecks();
    // Taken from the fields and not from the given Dish, so that later comparisons see both sides
    // as the widgets deliver them. It must follow the creation of all fields, since Entered reads
    // every one.
    before_ = Entered();
    OnSave([this] { return Save(); });
    if (isNew_) OfferMore("继续添加新菜品信息", [this] { StartNext(); });
}

void tffoodedit::AddNames(const Dish &old)
{
    category_ = AddField("菜品类别：", new CategoryTreeEdit(DishCategoryTree(db_), old.category.code));
    code_ = AddField("菜品编号：", new CodeEdit(isNew_ ? proposedCode_ : old.code));
    // The code can be typed only for a new dish. Later it identifies the dish, and the checks and
    // the component dialog rely on it.
    code_->setEnabled(isNew_);
    name_ = AddField("菜品名称：", new TextEdit(old.name, 20));
    alias1_ = AddField("第一别名：", new TextEdit(old.alias1));
    alias2_ = AddField("第二别名：", new TextEdit(old.alias2));
}

void tffoodedit::AddPrices(const Dish &old)
{
    barcode_ = AddField("菜品条码：", new CodeEdit(old.barcode));
    SelectTextOnClick(*barcode_); // the next barcode that is read replaces it
    // The unit's name is both key and label, because the dish keeps the name itself. It is a
    // function so that the options can be read again after a unit was added with the button.
    const auto units = [this] { return OptionsOf(GoodsUnits(db_).ForDishes(), "dw_mc", "dw_mc"); };
    unit_ = AddField("计价单位：", new ChoiceEdit(units(), old.unit));
    AddButtonBeside(unit_, "+", [=, this] {
        GoodsUnits goodsUnits(db_);
        if (CheckRight(SetupRight::goods)) OfferNew(*unit_, tfgoodsunit(goodsUnits, nullptr).Run(), units);
    });
    cost_ = AddField("成 本 价：", new MoneyEdit(old.cost));
    minutes_ = AddField("加工时长：", QuantityEdit::Whole(old.minutesToMake));
    AddTextBeside(minutes_, "分钟");
    // The order of these entries matters: the old value is found by its key, but Entered and
    // ShowPricing use the index. Key and index must therefore stay equal, as 0 and 0, 1 and 1.
    pricing_ = AddField("计价方式：",
                        new ChoiceEdit({{"0", "按指定销售价"}, {"1", "采用按时计价"}}, QString::number(old.pricing)));
    connect(pricing_, &QComboBox::currentIndexChanged, this, [this] { ShowPricing(); });
}

void tffoodedit::AddKinds(const Dish &old)
{
    price_ = AddField("标准售价：", new MoneyEdit(old.standardPrice));
    memberPrice_ = AddField("会员售价：", new MoneyEdit(old.memberPrice));
    ProposeMemberPrice(*price_, *memberPrice_);
    const auto plans = [this] { return OptionsOf(HourPlans(db_).List(), "jszd_bh", "jszd_mc"); };
    plan_ = AddField("计时方案：", new ChoiceEdit(plans(), old.hourPlan.code));
    // A new dish starts with the first plan. Without any plan the index is -1, which matters only
    // when pricing by time is chosen, as the check on this field then fails.
    if (isNew_) plan_->setCurrentIndex(plan_->count() > 0 ? 0 : -1);
    AddButtonBeside(plan_, "+", [=, this] {
        HourPlans hourPlans(db_);
        if (CheckRight(SetupRight::timedBilling)) OfferNew(*plan_, tfhourplan(hourPlans, nullptr).Run(), plans);
    });
    isSetMenu_ = AddField("", new TickEdit("套餐项目", old.isSetMenu));
    // For a plain dish the hidden box is ticked even if the stored value is false, so turning it
    // into a set menu starts with the parts printed. A set menu stored with false stays unticked.
    partsInKitchen_ = AddFieldBeside(
        isSetMenu_, new TickEdit("后厨单打印套餐明细", old.printsParts || !old.isSetMenu)); // shown with a set menu
    marketPrice_ = AddField("", new TickEdit("时价菜", old.hasMarketPrice));
    weighed_ = AddFieldBeside(marketPrice_, new TickEdit("需要称重", old.needsWeighing));
    noMinimum_ = AddField("", new TickEdit("不参与最低消费", old.leftOutOfMinimum));
    stopped_ = AddFieldBeside(noMinimum_, new TickEdit("停止供应", old.isStopped));
    for (const TickEdit *tick : {marketPrice_, weighed_, noMinimum_, stopped_})
        connect(tick, &QCheckBox::toggled, this, [this] {
            // The list is empty until a next dish is started and again after the components were
            // edited. Outside that time a tick must not replace the ordinary note.
            if (!keptTicks_.empty()) ShowKept();
        });
    marketPrice_->setMinimumWidth(noMinimum_->sizeHint().width()); // so that the boxes behind them line up
}

void tffoodedit::AddComponents(const Dish &old)
{
    auto *line = new QWidget;
    auto *row = new QHBoxLayout(line);
    row->setContentsMargins(0, 0, 0, 0);
    row->addWidget(note_ = new ShownText, 1);
    AddButton(row, "设置组合成份", [this] { EditComponents(); });
    AddWide(line);

    components_ = new Grid({{"物料(菜品)编号", "cpcf_cfbh", PlainText{}, Footer::Count},
                            {"物料(菜品)名称", "name"},
                            {"数量", "cpcf_cfsl", Shortest{}},
                            {"计量单位", "dw"},
                            {"成本价", "cb", Amount{}}},
                           "cpcf_cfbh");
    components_->SetEmptyText("还没有组合成份，点击“设置组合成份”可以添加。");
    Rows rows;
    for (const DishComponent &component : old.components) rows.push_back(component.AsRow());
    components_->SetRows(std::move(rows));
    components_->setMinimumHeight(170);
    AddWide(components_);
    connect(isSetMenu_, &QCheckBox::toggled, this, [this] { RunCommand([this] { SwitchSetMenu(); }); });
}

void tffoodedit::ShowPricing()
{
    const bool byTime = pricing_->currentIndex() == Dish::ByTime;
    SetShown(price_, !byTime);
    SetShown(memberPrice_, !byTime);
    SetShown(plan_, byTime);
}

void tffoodedit::ShowSetMenu()
{
    partsInKitchen_->setVisible(isSetMenu_->Value());
    ShowNote(isSetMenu_->Value() ? "注：可以在下面表格中添加套餐所包含的菜品信息。"
                                 : "注：可以在下面表格中添加菜品所包含的物料信息(菜品销售时，物料库存将被扣减)。");
}

void tffoodedit::ShowNote(const QString &text, bool isWarning)
{
    note_->setText(text);
    SetRole(*note_, isWarning ? "alarm" : "");
}

// Runs after the box has changed, so ComponentKind already gives the new kind. With three goods in
// the list, ticking the box leaves 0 fitting rows out of 3, and the question comes. With an empty
// list 0 equals 0, and nothing is asked.
void tffoodedit::SwitchSetMenu()
{
    Rows fitting;
    std::ranges::copy_if(components_->AllRows(), std::back_inserter(fitting),
                         [this](const Row &row) { return row.Int("cpcf_cflx") == ComponentKind(); });
    const QString question =
        isSetMenu_->Value()
            ? "当前菜品项目的组合成份中已包含有物料信息。<br>若设置为套餐项目，这些物料信息将会被清除！<br>确定设置为套餐项目吗？"
            : "当前套餐项目的组合成份中已包含有菜品信息。<br>若取消套餐项目，这些已经包含的菜品信息将会被清除！<br>确定取消吗？";
    if (fitting.size() == components_->AllRows().size() || ShowConfirmBox(question) == BoxAnswer::Confirmed) {
        components_->SetRows(std::move(fitting));
    } else {
        // Taking the tick back would otherwise send toggled and start this method a second time.
        const QSignalBlocker quiet(isSetMenu_);
        isSetMenu_->setChecked(!isSetMenu_->Value());
    }
    // Needed in both cases: after a refusal the signals were blocked, and the note and the kitchen
    // box must still match the box as it now stands.
    ShowSetMenu();
}

void tffoodedit::EditComponents()
{
    // The component dialog gets the present rows and returns the complete list, which replaces the
    // old one. A new dish has no stored code yet, so none is passed.
    components_->SetRows(
        tffoodcontain(db_, ComponentKind(), isNew_ ? QString() : code_->Value(), components_->AllRows()).Run());
    keptTicks_.clear(); // they were looked at
    ShowSetMenu();
    components_->setFocus();
}

void tffoodedit::AddChecks()
{
    // Stands before the required check on the same field, so that someone without any category is
    // told to create one instead of being asked to choose from nothing.
    Check(
        category_, [this] { return !DishCategories(db_).List().empty(); },
        "还没有菜品小类。请先在“菜品小类设置”中添加！");
    Required(category_, "菜品类别尚未选择！");
    Required(code_, "菜品编号尚未设置！");
    Check(
        code_, [this] { return !code_->Value().contains('/'); }, "菜品编号中，不能使用字符[/]！");
    // The untouched proposal passes without a query, because Entered sends an empty code for it.
    // Only a code typed by hand for a new dish has to be free.
    Check(
        code_, [this] { return !isNew_ || code_->Value() == proposedCode_ || !dishes_.IsCodeTaken(code_->Value()); },
        "该菜品编号已经存在。请检查确认！");
    Required(name_, "菜品名称尚未填写！");
    // A changed dish passes its own code along with the name; a new one has none to pass.
    Check(
        name_, [this] { return !dishes_.IsNameTaken(name_->Value(), isNew_ ? QString() : code_->Value()); },
        "该菜品名称已经存在。请检查确认！");
    Required(unit_, "请为商品选择一个将要使用的计价单位！");
    // A dish at a fixed price may lack a plan, since that field is hidden then.
    Check(
        plan_, [this] { return pricing_->currentIndex() == Dish::FixedPrice || !plan_->Value().isEmpty(); },
        "商品的计时方案尚未选择！");
    AskIfNotPrintable(name_);
    // The values are read when the check runs, not when it is set up. A new dish has no earlier
    // state, so it gets a null pointer and not before_, which then holds only the form's first
    // values.
    AskUnlikely([this]() -> std::vector<Unlikely> {
        const UnlikelyDish unlikely(Entered(), isNew_ ? nullptr : &before_);
        return {{price_, unlikely.price}, {memberPrice_, unlikely.memberPrice}, {components_, unlikely.components}};
    });
    // The last one, since it asks: whoever cancels the question is back at the price.
    Check(price_, [this] { return isNew_ || AskForMenus(); });
}

bool tffoodedit::AskForMenus()
{
    const Dish dish = Entered();
    // There are three outcomes. No value means cancelled, and the check fails, so nothing is
    // saved. True and false both let saving go on and are remembered in menusFollow_, which the
    // later call of Entered in Save carries along.
    const auto answer = AskWhetherMenusFollow(
        db_, {{dish.code, before_.standardPrice, before_.memberPrice, dish.standardPrice, dish.memberPrice}});
    menusFollow_ = answer.value_or(false);
    return answer.has_value();
}

QString tffoodedit::Save()
{
    try {
        return isNew_ ? dishes_.Add(Entered()) : dishes_.Change(Entered(), before_);
    } catch (const DatabaseError &error) {
        // A lost connection is passed on unchanged for the callers to handle. Other database
        // errors become an Error with a readable text.
        if (error.IsConnectionLost()) throw;
        throw Error("出错提示：<br>[" + error.Text() + "]。");
    }
}

Dish tffoodedit::Entered() const
{
    // Hidden fields are read as well: a dish at a fixed price still carries the plan chosen in the
    // hidden list, and a plain dish the state of the kitchen box.
    Dish dish{
        .code = code_->Value() == proposedCode_ ? QString()
                                                : code_->Value(), // another station may have taken the proposed one
        .name = name_->Value(),
        .alias1 = alias1_->Value(),
        .alias2 = alias2_->Value(),
        .category = category_->Chosen(),
        .barcode = barcode_->Value(),
        .unit = unit_->Value(),
        .cost = cost_->Value(),
        .minutesToMake = minutes_->Value(),
        .pricing = pricing_->currentIndex(),
        .standardPrice = price_->Value(),
        .memberPrice = memberPrice_->Value(),
        .hourPlan = plan_->Chosen(),
        .isSetMenu = isSetMenu_->Value(),
        .printsParts = partsInKitchen_->Value(),
        .hasMarketPrice = marketPrice_->Value(),
        .leftOutOfMinimum = noMinimum_->Value(),
        .needsWeighing = weighed_->Value(),
        .isStopped = stopped_->Value(),
        .id = id_,
        .menusFollow = menusFollow_,
    };
    for (const Row &component : components_->AllRows()) dish.components.push_back(DishComponent::From(component));
    return dish;
}

// Category, unit, kind and components stay as they are.
void tffoodedit::StartNext()
{
    // The name must be noted before the fields are cleared below, as the warning quotes it.
    keptFrom_ = name_->Value();
    keptTicks_.clear();
    for (const TickEdit *tick : {isSetMenu_, marketPrice_, weighed_, noMinimum_, stopped_})
        if (tick->Value()) keptTicks_.push_back(tick);
    ShowKept();
    // Asked again because the last proposal may be used up by now. Member and field have to change
    // together: if they differed, the check and Entered would take the proposal for a code typed
    // by hand.
    proposedCode_ = dishes_.ProposedCode();
    code_->setText(proposedCode_);
    for (TextEdit *field : {name_, alias1_, alias2_, barcode_}) field->clear();
    for (MoneyEdit *field : {cost_, price_, memberPrice_}) field->SetValue({});
    minutes_->SetValue({});
    // On focus by Tab a Qt line edit selects its text, so typing at once replaces the proposed
    // code.
    code_->setFocus(Qt::TabFocusReason);
}

void tffoodedit::ShowKept()
{
    // Boxes unticked since then drop out of the warning but stay in keptTicks_, so they are named
    // again if ticked again. With 时价菜 and 停止供应 still on and components present, the three are
    // joined by “、” in that order.
    QStringList kept;
    for (const TickEdit *tick : keptTicks_)
        if (tick->Value()) kept << "“" + tick->text() + "”";
    if (!components_->AllRows().empty()) kept << "组合成份";
    // Sets the ordinary note first, so that it remains and the alarm look goes away when nothing
    // is kept any more.
    ShowSetMenu();
    if (!kept.isEmpty())
        ShowNote("注意：仍保留着[" + keptFrom_ + "]的" + kept.join("、") + "。新菜品不同时，请先修改。", true);
}
