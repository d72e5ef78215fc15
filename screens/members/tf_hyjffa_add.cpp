/*
 * Edits one points plan: how spending or visits earn points, and which categories and dishes earn
 * none. The terms live in the fields and the exclusions in categories_ and dishes_, which the two
 * list pages change in memory. On saving, Entered and Exclusions gather both into one
 * PointsPlanTerms. The chosen way decides which points box is shown and which one is read.
 */
#include "screens/members/tf_hyjffa_add.h"

#include "core/made_row.h"
#include "screens/members/tf_hyjffa_jfcl.h"
#include "screens/members/tf_hyjffa_jfcp.h"

#include <QRadioButton>
#include <QTabWidget>

namespace {

// The starting points of a new plan, and the filler for the points box that the plan's way doesn't
// use.
constexpr Quantity one = Quantity::Whole(1);

} // namespace

TF_hyjffa_add::TF_hyjffa_add(Database &db, const Row *row, const SetupVariant &variant)
    : SchemeDialog(row ? "修改会员积分方案" : "添加会员积分方案", "积分方案", "退出(Esc)", variant), plans_(db)
{
    // A new plan starts by price, with 1 yuan earning 1 point.
    const PointsPlanTerms old = row ? PointsPlanTerms::From(*row)
                                    : PointsPlanTerms{.plan = {PointsPlan::ByPrice, Money::Whole(1), one, {}, {}}};
    auto *name = AddField("方案名称：", new TextEdit(old.name));
    auto *usable = AddState(old.isInUse);
    AddEarning(old.plan);
    AddExclusions(db, old.row.code);
    RouteEnter({name, way_, step_, pointsPerVisit_}); // one of the last two is hidden
    // Leads on from the yuan box to the points beside it, which the first route leaves out.
    RouteEnter({step_, pointsPerStep_});

    Required(name, "方案名称不能为空！");
    MustBeUnique(
        name, [=, this](const QString &typed) { return plans_.IsNameTaken(typed, old.row.code); },
        "该积分方案名称已经存在！");
    AskUnlikely([=, this]() -> std::vector<Unlikely> {
        const PointsPlan plan = Entered();
        // More than ten points for each yuan of the step is asked about. With a step of 1 yuan, 10
        // points pass and 11 raise the question; with a step of 100 the bound is 1000.
        const Money mostUsual = plan.spending.Times(Quantity::Whole(10));
        // An unusual plan that is left as it was isn't asked about again. The pointer row is only
        // tested for null here; the old values come from the copy in old.
        const bool isAsBefore = row && plan.way == old.plan.way && plan.spending == old.plan.spending &&
                                plan.points == old.plan.points;
        if (plan.way == PointsPlan::ByVisit || plan.points.As<Money>() <= mostUsual || isAsBefore) return {};
        return {{pointsPerStep_,
                 "按[" + name->Value() + "]，消费100元积" + plan.PointsFor(Money::Whole(100)).Shortest() + "分。"}};
    });
    SaveTo(plans_, [=, this] {
        return PointsPlanTerms{old.row, name->Value(), usable->isChecked(), Entered(), Exclusions()};
    });
}

void TF_hyjffa_add::AddEarning(const PointsPlan &plan)
{
    // plan.points means points per visit or per step, depending on the way, so it fills one box
    // and the other gets 1. A plan of 5 points a visit shows 5 there, and 1 yuan for 1 point if
    // the way is switched.
    const bool wasByVisit = plan.way == PointsPlan::ByVisit;
    way_ = AddField("积分方式：", new QComboBox);
    way_->addItems({"按消费金额", "按折后金额", "按消费次数"});
    // The index is used as the way itself, here and in Entered, so the entries have to keep the
    // order of the PointsPlan values.
    way_->setCurrentIndex(plan.way);
    step_ = AddField("每消费", new MoneyEdit(wasByVisit ? Money::Whole(1) : plan.spending));
    AddTextBeside(step_, "元积");
    pointsPerStep_ = AddFieldBeside(step_, QuantityEdit::Whole(wasByVisit ? one : plan.points));
    pointsPerVisit_ = AddField("每次消费积", QuantityEdit::Whole(wasByVisit ? plan.points : one));
    for (QuantityEdit *points : {pointsPerStep_, pointsPerVisit_}) AddTextBeside(points, "分");

    const auto followWay = [this] {
        const bool byVisit = way_->currentIndex() == PointsPlan::ByVisit;
        SetShown(step_, !byVisit);
        SetShown(pointsPerVisit_, byVisit);
    };
    // The index was set before the connection exists, so the first showing and hiding is done by
    // hand.
    followWay();
    connect(way_, &QComboBox::currentIndexChanged, this, followWay);
}

void TF_hyjffa_add::AddExclusions(Database &db, const QString &code)
{
    // A stored exclusion has an id of its own besides that of its category or dish. The latter
    // becomes id, as in freshly picked rows, and the former moves to stored, where Exclusions
    // finds it again.
    for (const Row &row : plans_.Exclusions(code))
        (row.Int("hyjffamx_lx") == PointsExclusion::Category ? categories_ : dishes_)
            .push_back(ChangedRow(row, {{"id", row.Id("item")}, {"stored", row.Id()}}));
    const ListPage::Description categories{
        .what = "不积分的菜类",
        .columns = {{"菜类名称", "mc"}},
        .mayRemove = {Confirmed(variant.asksWhether ? "是否要删除该菜类信息？" : "确定要删除该菜类信息吗？?")},
    };
    const ListPage::Description dishes{
        .what = "不积分的菜品",
        .columns = {{"菜品编号", "bh"}, {"菜品名称", "mc"}, {"单价", "dj", Amount{}}},
        .mayRemove = {Confirmed(variant.asksWhether ? "是否要删除该菜品信息？" : "确定要删除该菜品信息吗?")},
    };
    auto *tabs = new QTabWidget;
    tabs->addTab(MakeList(categories, categories_, [&db] { return TF_hyjffa_jfcl(db).Ask(); }), "对菜类不积分 ");
    tabs->addTab(MakeList(dishes, dishes_, [&db] { return TF_hyjffa_jfcp(db).Ask(); }), "对菜品不积分 ");
    tabs->setMinimumSize(560, 290);
    AddBelow(tabs);
}

// The callbacks keep the reference to rows after this returns, so it must be a member such as
// dishes_ and never a local.
ListPage *TF_hyjffa_add::MakeList(ListPage::Description list, Rows &rows, std::function<Rows()> pick) const
{
    list.key = "bh";
    list.rows = [&rows] { return rows; };
    // Codes already listed are skipped whatever their case: with A01 present, a01 isn't added. Its
    // code is still returned as the last one, so only an empty pick returns nothing.
    list.edit = [&rows, pick](const Row *) {
        std::optional<QString> last;
        for (const Row &picked : pick()) {
            last = picked.Text("bh");
            if (!TextsOf(rows, "bh").contains(*last, Qt::CaseInsensitive)) rows.push_back(picked);
        }
        return last;
    };
    list.remove = [&rows](const SeenRow &gone) {
        std::erase_if(rows, [&](const Row &row) { return row.Id() == gone.id; });
    };
    list.gridKeys = variant.gridKeys;
    list.edits = ListPage::Edits::OnlyAdd;
    auto *page = new ListPage(std::move(list));
    page->Load();
    return page;
}

PointsPlan TF_hyjffa_add::Entered() const
{
    // Both boxes always hold a number, but only the one that fits the way is read. The step is
    // passed on for visits too, though its box is hidden then.
    const int way = way_->currentIndex();
    const QuantityEdit *points = way == PointsPlan::ByVisit ? pointsPerVisit_ : pointsPerStep_;
    return {way, step_->Value(), points->Value(), {}, {}};
}

std::vector<PointsExclusion> TF_hyjffa_add::Exclusions() const
{
    std::vector<PointsExclusion> exclusions;
    for (const auto &[kind, rows] :
         {std::pair(PointsExclusion::Category, &categories_), {PointsExclusion::Dish, &dishes_}})
        for (const Row &row : *rows)
            exclusions.push_back({kind, SeenRow::From(row, "bh"), row.Has("stored") ? row.Id("stored") : 0});
    return exclusions;
}
