/*
 * Enters one goods item and, if ticked, the dish that sells it as it is. The constructor reads the
 * stored state, builds the fields, then adds the checks and the saving. Entered() turns the fields
 * into a GoodsItem, for finding unlikely values as well as for saving. AskForMenus() leaves its
 * answer in menusFollow_, from where Entered() takes it, so it has to run before the item is
 * saved. For new goods, StartNext() empties the form and proposes a code, at the start and again
 * for each further item.
 */
#include "screens/stock/tfgoodsedit.h"

#include "rules/catalogue/big_categories.h"
#include "rules/catalogue/dish_categories.h"
#include "rules/catalogue/unlikely_prices.h"
#include "rules/stock/goods_types.h"
#include "rules/stock/goods_units.h"
#include "screens/catalogue/ask_menus.h"
#include "screens/catalogue/category_edit.h"
#include "screens/catalogue/member_price.h"
#include "screens/catalogue/tffoodsmalltype.h"
#include "screens/catalogue/tfgoodsunit.h"
#include "screens/stock/tfgoodstype.h"
#include "ui/forms/click_selects.h"
#include "ui/forms/offer_new.h"

#include <QGroupBox>

// oldDish_ is read through goods_ and old_, so both must stay declared before it. If no dish is
// found under the code, what the item itself holds about it is used; goods that aren't sold get an
// empty one.
tfgoodsedit::tfgoodsedit(Database &db, const Row *row, const SetupVariant &variant)
    : EditDialog(row ? "修改物料信息" : "新增物料信息", "物料信息"), db_(db), variant_(variant),
      goods_(db, variant.catalogue), dishes_(db), isNew_(!row), old_(row ? GoodsItem::From(*row) : GoodsItem()),
      oldDish_(old_.soldAs ? goods_.Dish(old_.soldAs->code).value_or(*old_.soldAs) : SoldAs())
{
    SetFieldKeys(variant.fieldKeys);
    AddGoods();
    NextColumn();
    AddStock();
    AddDish();
    ShowDish();
    AddChecks();
    // The earlier state is taken here, when the fields exist and still show what was stored. Both
    // arguments of Change() thus come from the same fields.
    OnSave([this, before = Entered()] { return isNew_ ? goods_.Add(Entered()) : goods_.Change(Entered(), before); });
    if (isNew_) {
        StartNext();
        OfferMore("继续添加新物料信息", [this] { StartNext(); });
    }
}

void tfgoodsedit::AddGoods()
{
    code_ = AddField("物料编号：", new CodeEdit(old_.code));
    // The code can be chosen for new goods alone.
    code_->setEnabled(isNew_);
    name_ = AddField("物料名称：", new TextEdit(old_.name));
    barcode_ = AddField("条 形 码：", new CodeEdit(old_.barcode));
    SelectTextOnClick(*barcode_); // the next barcode that is read replaces it
    // Kept as a function because the types are read twice: now, and again after one has been added
    // with the button.
    const auto types = [this] { return OptionsOf(GoodsTypes(db_).List(), "splx_bh", "splx_mc"); };
    type_ = AddField("物料分类：", new ChoiceEdit(types(), old_.type.code));
    AddButtonBeside(type_, "+", [=, this] {
        GoodsTypes goodsTypes(db_);
        OfferNew(*type_, tfgoodstype(goodsTypes, nullptr, variant_).Run(), types);
    });
    // A unit has no code of its own here: its name is both the value and the text.
    const auto units = [this] { return OptionsOf(GoodsUnits(db_).List(), "dw_mc", "dw_mc"); };
    unit_ = AddField("基本单位：", new ChoiceEdit(units(), old_.unit));
    AddButtonBeside(unit_, "+", [=, this] {
        GoodsUnits goodsUnits(db_);
        OfferNew(*unit_, tfgoodsunit(goodsUnits, nullptr, variant_).Run(), units);
    });
    cost_ = AddField("单位成本：", new MoneyEdit(old_.cost));
}

void tfgoodsedit::AddStock()
{
    leastStock_ = AddField("库存下限：", new QuantityEdit(old_.alarmBelow, 0));
    keeps_ = AddField("保质期限：", QuantityEdit::Whole(old_.daysItKeeps));
    AddTextBeside(keeps_, "天");
    // Entered() tells the state by its position, so the stopped one must stay second.
    state_ = AddField("物料状态：", new ChoiceEdit({{"0", "正常使用"}, {"1", "停止使用"}}, old_.isStopped ? "1" : "0"));
    neverBeyondStock_ = AddField("", new TickEdit("库存不足时，不允许出库", old_.neverBelowStock));
    neverBeyondStock_->setToolTip("即，控制是否允许负库存出库（采购退货、销售、调拨、领料等物料出库操作）");
    remark_ = AddField("备    注：", new TextEdit(old_.remark));
    isSold_ = AddField("", new TickEdit("添加一个以此物料为成份的菜品", old_.soldAs.has_value()));
    isSold_->setEnabled(!old_.soldAs); // once sold, it stays so
    connect(isSold_, &QCheckBox::toggled, this, [this] { ShowDish(); });
}

void tfgoodsedit::AddDish()
{
    dish_ = AddGroup("菜品信息");
    dishCode_ = AddField("菜品编号：", new CodeEdit(oldDish_.code));
    dishCode_->setEnabled(!old_.soldAs);
    const auto tree = [this] { return DishCategoryTree(db_); };
    category_ = AddField("菜品类型：", new CategoryEdit(tree(), oldDish_.category.code));
    AddButtonBeside(category_, "+", [=, this] {
        // Adding a category takes the right to set up dishes, unless the variant uses plain
        // categories.
        if (!variant_.plainDishCategories && !CheckRight(SetupRight::dishes)) return;
        DishCategories categories(db_);
        const auto added = tffoodsmalltype(categories, BigCategories(db_), nullptr, variant_).Run();
        if (!added) return;
        // Asked before the tree is replaced. The new category is chosen only if the field was
        // empty, so a choice already made isn't overridden.
        const bool isWanted = category_->Value().isEmpty();
        category_->SetCategories(tree());
        if (isWanted) category_->SetValue(*added);
    })->setObjectName("newCategory");
    NextColumn();
    price_ = AddField("标准售价：", new MoneyEdit(oldDish_.standardPrice));
    memberPrice_ = AddField("会员售价：", new MoneyEdit(oldDish_.memberPrice));
    ProposeMemberPrice(*price_, *memberPrice_);
}

void tfgoodsedit::ShowDish()
{
    // Stored goods that aren't sold yet get a proposed dish code only in some variants. Without
    // one the field must be filled in by hand, as AddChecks() refuses an empty code.
    const bool makesDish = isNew_ || variant_.catalogue.makesMissingDish;
    if (isSold_->Value() && !old_.soldAs && makesDish) {
        proposedDish_ = dishes_.ProposedCode();
        dishCode_->setText(proposedDish_);
    }
    dish_->setVisible(isSold_->Value());
    layout()->activate(); // else it can't get smaller yet
    adjustSize();
}

void tfgoodsedit::AddChecks()
{
    Required(code_, "物料编号尚未填写！");
    // An untouched proposal isn't looked up, since Entered() leaves it out and another code can be
    // drawn on saving.
    Check(
        code_, [this] { return !isNew_ || code_->Value() == proposedCode_ || !goods_.IsCodeTaken(code_->Value()); },
        "该物料编号已经存在。请检查确认！");
    Required(name_, "物料名称尚未填写！");
    AskIfNotPrintable(name_);
    if (variant_.uniqueNames)
        Check(
            name_, [this] { return !goods_.IsNameTaken(name_->Value(), old_.code); }, "该物料名称已经存在！");
    Required(unit_, "请选择准备使用的基本计量单位！");
    // Wraps a check so that it holds while the box is unticked. The dish fields are hidden then,
    // and nobody could fill them in.
    const auto ifSold = [this](QWidget *field, std::function<bool()> holds, const QString &text) {
        Check(
            field, [=, this] { return !isSold_->Value() || holds(); }, text);
    };
    ifSold(
        dishCode_, [this] { return !dishCode_->Value().isEmpty(); }, "菜品编号尚未填写！");
    ifSold(
        dishCode_,
        [this] {
            // Passes for a dish that exists already, whose code is locked, and for an untouched
            // proposal.
            return old_.soldAs || dishCode_->Value() == proposedDish_ || !dishes_.IsCodeTaken(dishCode_->Value());
        },
        "该菜品编号已经存在。请检查确认！");
    ifSold(
        category_, [this] { return !category_->Value().isEmpty(); }, "请选择菜品所属类型！");
    AskUnlikely([this] { return FindUnlikely(); });
    // Comes last because it asks a question, which makes sense only once the entries are accepted.
    // A dish without an earlier code is new and is on no menu yet. The text is empty because the
    // question itself has told the user enough.
    ifSold(price_, [this] { return oldDish_.code.isEmpty() || AskForMenus(); }, {});
}

std::vector<EditDialog::Unlikely> tfgoodsedit::FindUnlikely() const
{
    const GoodsItem item = Entered();
    std::vector<Unlikely> found;
    // A new unit matters for stored goods, whose quantities were counted in the old one.
    if (!isNew_ && item.unit != old_.unit) found.push_back({unit_, goods_.CountedAnew(item, old_.unit)});
    if (!item.soldAs) return found;
    // Looks at the goods as a dish made of one unit of themselves, so that the rules for dishes
    // apply. Name and unit come from the new entry on both sides, which leaves prices and cost as
    // the differences.
    const auto soldAs = [&item](const GoodsItem &goods, const SoldAs &dish) {
        return Dish{.name = item.name,
                    .standardPrice = dish.standardPrice,
                    .memberPrice = dish.memberPrice,
                    .components = {{.quantity = Quantity::Whole(1), .unit = item.unit, .cost = goods.cost}}};
    };
    const Dish before = soldAs(old_, oldDish_);
    // Goods that weren't sold before have no earlier dish to compare with, hence the null.
    const UnlikelyDish unlikely(soldAs(item, *item.soldAs), old_.soldAs ? &before : nullptr);
    // With a cost of 12 and a standard price of 10, the text says that 12 is above 10.
    const QString tooDear = unlikely.components.isEmpty() ? QString()
                                                          : "[" + item.name + "]的单位成本" + item.cost.Text() +
                                                                "元，高于标准售价" + price_->Value().Text() + "元。";
    // An empty text means that nothing was found for that field.
    found.insert(found.end(), {{price_, unlikely.price}, {memberPrice_, unlikely.memberPrice}, {cost_, tooDear}});
    return found;
}

bool tfgoodsedit::AskForMenus()
{
    // Passes the old prices of the dish along with those now entered.
    const auto answer = AskWhetherMenusFollow(
        db_, {{oldDish_.code, oldDish_.standardPrice, oldDish_.memberPrice, price_->Value(), memberPrice_->Value()}});
    // Without an answer the result is false and saving stops. A plain no also sets menusFollow_ to
    // false, but saving goes on.
    menusFollow_ = answer.value_or(false);
    return answer.has_value();
}

// A code that was only proposed is drawn when it is saved: another station may have taken it.
GoodsItem tfgoodsedit::Entered() const
{
    const auto drawn = [](const TextEdit *code, const QString &proposed) {
        // If 105 was proposed and left alone, the code is handed over empty; 106 typed over it is
        // handed over as 106. For stored goods proposedCode_ stays empty, so their code goes
        // through unchanged.
        return code->Value() == proposed ? QString() : code->Value();
    };
    return {
        .code = drawn(code_, proposedCode_),
        .name = name_->Value(),
        .barcode = barcode_->Value(),
        .type = type_->Chosen(),
        .unit = unit_->Value(),
        .cost = cost_->Value(),
        .alarmBelow = leastStock_->Value(),
        .daysItKeeps = keeps_->Value(),
        .neverBelowStock = neverBeyondStock_->Value(),
        .isStopped = state_->currentIndex() == 1,
        .remark = remark_->Value(),
        .soldAs = isSold_->Value() ? std::optional(SoldAs{drawn(dishCode_, proposedDish_), category_->Chosen(),
                                                          price_->Value(), memberPrice_->Value(), menusFollow_})
                                   : std::nullopt,
        .id = old_.id,
    };
}

// Type, unit, category and prices stay as they are.
void tfgoodsedit::StartNext()
{
    // Remembered beside the field, since the checks and Entered() compare the two to see whether
    // the user typed another code.
    proposedCode_ = goods_.ProposedCode();
    code_->setText(proposedCode_);
    for (TextEdit *field : {name_, barcode_, remark_}) field->clear();
    cost_->SetValue({});
    for (QuantityEdit *field : {leastStock_, keeps_}) field->SetValue({});
    state_->setCurrentIndex(0);
    // This also hides the dish fields through the toggled signal. Ticking the box again proposes a
    // fresh dish code.
    isSold_->setChecked(false);
    name_->setFocus(Qt::TabFocusReason);
}
