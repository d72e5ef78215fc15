/*
 * Asks how one dish is sold in a package: by count or by time, and up to a total or for a number
 * of days. Both public constructors reduce their variant to a Look, and the private one builds the
 * form from it. The dish lives in item_ from the start or from the finder, while the limits live
 * in the boxes until saving copies them into item_. The two pairs of radio buttons steer captions
 * and enabled boxes through FollowChoices. Ask hands item_ out only after a confirmed run.
 */
#include "screens/members/tf_hyjc_jcxm.h"

#include "core/tdm.h"
#include "rules/members/package_sales.h"
#include "screens/members/finder_edit.h"

#include <QGridLayout>
#include <QGroupBox>
#include <QPushButton>
#include <QRadioButton>

// For a sale the item may be absent, and the dish is then searched for in the form. The deduction
// line shows only where dishes are called 菜品, and the unit is left out.
TF_hyjc_jcxm::TF_hyjc_jcxm(const MemberVariant &variant, const std::optional<PackageItem> &item)
    : TF_hyjc_jcxm(Look{variant.callsDishesItems, !variant.callsDishesItems, {}}, item)
{
}

// A package always brings its dish along, so there is no finder here. The deduction stays hidden,
// and the unit appears only where dishes are called 菜品.
TF_hyjc_jcxm::TF_hyjc_jcxm(const SetupVariant &variant, const PackageItem &item, const QString &unit)
    : TF_hyjc_jcxm(Look{variant.callsDishesItems, false, variant.callsDishesItems ? std::nullopt : std::optional(unit)},
                   item)
{
}

TF_hyjc_jcxm::TF_hyjc_jcxm(const Look &look, const std::optional<PackageItem> &item)
    : TillDialog("添加计次计时项目", look.DishWord() + "信息", "保存(F5)"), item_(item.value_or(PackageItem{}))
{
    setMinimumWidth(560);
    // AddDish has to come first: AddLimits ends up in FollowChoices, which reads the byTime_ that
    // AddDish creates.
    AddDish(look, item.has_value());
    AddLimits(look.showsDeduction);
    if (item) FocusLimit();
    OnSave([this] {
        item_.inMinutes = byTime_->isChecked();
        item_.isUnlimited = unlimited_->isChecked();
        // One number serves both ways, and isUnlimited tells which it is: 30 with isUnlimited set
        // means 30 days, without it 30 times or minutes.
        item_.amount = (item_.isUnlimited ? days_ : total_)->Value();
        // The box is filled from the item even where it is hidden, so reading it back keeps a
        // given deduction.
        item_.eachTime = deduction_->Value();
        // The description is the caption of the chosen button plus the number, such as
        // 限次刷卡，单次充值可刷卡总次数10. New wording in FollowChoices therefore changes what is saved here
        // too.
        item_.description = (item_.isUnlimited ? unlimited_ : limited_)->text() + QString::number(item_.amount);
        return item_.dish;
    });
}

void TF_hyjc_jcxm::AddDish(const Look &look, bool isGiven)
{
    const QString word = look.DishWord();
    // With no dish chosen yet the price stays blank and doesn't show a zero.
    auto *name = new ShownText(item_.name), *price = new ShownText(isGiven ? item_.price.Text() : QString());
    if (isGiven) {
        AddField(word + "编号：", new ShownText(item_.dish));
    } else {
        // Choosing a dish replaces the whole of item_. Limits already typed survive, because they
        // are read from their boxes only on saving.
        const auto take = [=, this](const Row &dish) {
            item_ = {.dish = dish.Text("cpxx_bh"), .name = dish.Trimmed("cpxx_mc"), .price = dish.Amount("cpxx_bzdj")};
            name->setText(item_.name);
            price->setText(item_.price.Text());
        };
        const auto drop = [=, this] {
            item_ = {};
            name->clear();
            price->clear();
        };
        auto *finder = new FinderEdit(*this,
                                      {.hint = "输入菜品编号、名称、简码查询",
                                       .columns = {{"编号", "cpxx_bh", PlainText{}, Footer::Count},
                                                   {"名称", "cpxx_mc"},
                                                   {"单价", "cpxx_bzdj", Amount{}}},
                                       .find = [](const QString &typed) { return PackageSales(DM().db).Dishes(typed); },
                                       .take = take,
                                       .drop = drop});
        AddField(word + "编号：", finder);
        if (look.callsDishesItems) AddButtonBeside(finder, "查", [finder] { finder->Find({}); });
        // What counts is the dish in item_, not the text in the finder: a typed but unchosen code
        // leaves it empty and fails here.
        Check(
            finder, [this] { return !item_.dish.isEmpty(); }, "请先选择" + word + "信息！");
    }
    AddField(word + "名称：", name);
    AddField("标准单价：", price);
    if (look.unit) AddField("计量单位：", new ShownText(*look.unit));

    // Qt makes radio buttons with the same parent exclude each other. This widget keeps count or
    // time apart from the limited or unlimited pair in limits_.
    auto *kinds = new QWidget;
    auto *row = new QHBoxLayout(kinds);
    row->setContentsMargins(0, 0, 0, 0);
    auto *byCount = new QRadioButton("计次项目");
    row->addWidget(byCount);
    row->addWidget(byTime_ = new QRadioButton("计时项目"), 1);
    (item_.inMinutes ? byTime_ : byCount)->setChecked(true);
    AddWide(kinds);
}

void TF_hyjc_jcxm::AddLimits(bool showsDeduction)
{
    auto *rows = new QGridLayout(limits_ = new QGroupBox);
    rows->setVerticalSpacing(10);
    rows->setColumnStretch(2, 1);
    AddBelow(limits_);
    auto *deductionCaption = new QLabel("单次刷卡扣除");
    rows->addWidget(limited_ = new QRadioButton, 0, 0);
    // The stored amount goes into one box only: for an unlimited item with 30, total_ starts at 0
    // and days_ at 30.
    rows->addWidget(total_ = new NumberEdit(item_.isUnlimited ? 0 : item_.amount), 0, 1);
    rows->addWidget(totalUnit_ = new QLabel, 0, 2);
    rows->addWidget(deductionCaption, 1, 0, Qt::AlignRight);
    rows->addWidget(deduction_ = new NumberEdit(item_.eachTime), 1, 1);
    rows->addWidget(deductionUnit_ = new QLabel, 1, 2);
    rows->addWidget(unlimited_ = new QRadioButton, 2, 0);
    rows->addWidget(days_ = new NumberEdit(item_.isUnlimited ? item_.amount : 0), 2, 1);
    rows->addWidget(new QLabel("天"), 2, 2);
    total_->setObjectName("total");
    days_->setObjectName("days");
    deductionCaption->setBuddy(deduction_);
    for (QWidget *widget : QWidgetList{deductionCaption, deduction_, deductionUnit_})
        widget->setVisible(showsDeduction);

    (item_.isUnlimited ? unlimited_ : limited_)->setChecked(true);
    // The buttons were set before anything was connected, so the captions and enabled boxes have
    // to be brought in line once by hand.
    FollowChoices();
    // One button of each pair is enough, since it toggles whenever its partner is chosen.
    for (QRadioButton *choice : {byTime_, unlimited_})
        connect(choice, &QRadioButton::toggled, this, [this] { FollowChoices(); });
    // Connected after FollowChoices on purpose: Qt calls slots in the order of connection, and a
    // box must be enabled before it can take the focus.
    connect(unlimited_, &QRadioButton::toggled, this, [this] { FocusLimit(); });
    WalkWithKeys(total_); // in the other boxes Enter saves
    // Enter moves on to the deduction if that is shown, otherwise to the default button. The
    // buttons are looked up at the key press, and one of them has to be the default.
    OnEnterIn(total_, [this] {
        const auto buttons = findChildren<QPushButton *>();
        if (deduction_->isVisible()) deduction_->setFocus(Qt::TabFocusReason);
        else (*std::ranges::find_if(buttons, &QPushButton::isDefault))->setFocus();
    });
}

void TF_hyjc_jcxm::FocusLimit()
{
    NumberEdit *limit = unlimited_->isChecked() ? days_ : total_;
    limit->setFocus();
    // With the old number selected, typing replaces it.
    limit->selectAll();
}

void TF_hyjc_jcxm::FollowChoices()
{
    const bool isTime = byTime_->isChecked(), isUnlimited = unlimited_->isChecked();
    limits_->setTitle(isTime ? "计时刷卡限制" : "计次刷卡限制");
    limited_->setText(isTime ? "限时刷卡，单次充值可刷卡总分钟" : "限次刷卡，单次充值可刷卡总次数");
    unlimited_->setText(isTime ? "不限时刷卡，单次充值可刷卡有效天数" : "不限次刷卡，单次充值可刷卡有效天数");
    for (QLabel *unit : {totalUnit_, deductionUnit_}) unit->setText(isTime ? "分钟" : "次");
    total_->setEnabled(!isUnlimited);
    deduction_->setEnabled(!isUnlimited);
    days_->setEnabled(isUnlimited);
    (isUnlimited ? total_ : days_)->SetValue(0);
}
