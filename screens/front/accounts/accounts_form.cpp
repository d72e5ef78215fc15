/*
 * Gives account windows their shared parts: a size that fits the screen, a filtered list page and
 * the detail lists of a settlement. A subclass fills a ListDescription, with SettlementDetails for
 * its details if it wants them, and hands it to MakeList. MakeList wraps the row function so that
 * each query receives the period, the text and the member as one BillFilter.
 */
#include "screens/front/accounts/accounts_form.h"

#include "core/clock.h"
#include "screens/front/accounts/member_filter_edit.h"
#include "screens/ordering/order_line_row.h"
#include "ui/lists/field_keys.h"

#include <QScreen>

AccountsForm::AccountsForm(tdm &dm, const QString &title) : TFbaseform(title), dm_(dm)
{
    setWindowFlag(Qt::WindowMaximizeButtonHint);
    constexpr QSize usual(1340, 724), frame(0, 36);
    // The smaller value counts in each direction: an available area of 1280 by 720 gives a window
    // of 1280 by 684.
    resize(usual.boundedTo(screen()->availableSize() - frame));
}

ReportPage *AccountsForm::MakeList(const ListDescription &list)
{
    auto *member = new MemberFilterEdit(dm_.db);
    // The row function is copied out of `list`, which is only a reference and may be gone when a
    // query runs. The member is read at query time, so the filter follows the field.
    const auto rows = [member, rowsOf = list.rows](const Asked &asked) {
        return rowsOf({asked.from, asked.to, asked.text, member->Value()}, asked);
    };
    auto *page = new ReportPage({
        .filters = {.range = {list.period}, .lists = list.choices, .search = list.search},
        .lists =
            {{.title = list.title, .columns = list.columns, .rows = rows, .key = list.key, .details = list.details}},
    });
    // Must be set before the user can pick or clear a member, since MemberFilterEdit calls it
    // without testing whether it is empty.
    member->onChanged = [page] { page->Query(); };

    ReportFilters &filters = page->Filters();
    filters.Add("结账会员：", member);
    // Only the end of the period is set here; a subclass can still move the start before its first
    // query.
    filters.Pickers().to->setDateTime(Now());
    for (QWidget *field :
         std::initializer_list<QWidget *>{filters.Pickers().from, filters.Pickers().to, &filters.Text(), member})
        WalkWithKeys(field);
    for (size_t choice = 0; choice < list.choices.size(); ++choice) WalkWithKeys(&filters.Choice(choice));
    OnEnter(&filters.Text(), [=] { // or a command would take the first of all bills for the one that was typed
        page->Query();
        member->setFocus();
    });
    return page;
}

// The row functions keep the pointer `numberField`, not a copy of its text, so pass a string
// literal or something else that outlives the page.
std::vector<ReportPage::Detail> AccountsForm::SettlementDetails(const char *numberField) const
{
    // Each row function below captures its own copy, so none depends on this local after the
    // return.
    const SettledBills bills(dm_);
    return {
        {.caption = [](const Row *) { return "结账单明细"; },
         .columns = {{"餐台名称", "ctmc"},
                     {"菜品分类", "cpxl_mc"},
                     {"菜品编号", "cpbh"},
                     {"菜品名称", "cpmc", DishWithRequests("cpmc", "bz")},
                     {"单位", "cpdw"},
                     {"单价", "cpdj", Amount{}},
                     {"数量", "cpsl", Shortest{}, Footer::Sum},
                     {"折扣", "cpdzl", Shortest{}},
                     {"金额", "cpzje", Amount{}, Footer::Sum},
                     {"点单员工", "jdr"}},
         .rows = [=](const Row &above, const Asked &) { return bills.Details(above.Text(numberField)); }},
        {.caption = [](const Row *) { return "结账单回款明细"; },
         .columns = {{"回款单号", "hyfkmx_bh"},
                     {"回款时间", "hyfkmx_fkrq"},
                     {"回款金额", "hyfkmx_fkje", Amount{}, Footer::Sum},
                     {"会员卡号", "m_kh"},
                     {"会员姓名", "m_mc"},
                     {"回款获得积分", "hyfkmx_hybcjf", Shortest{}, Footer::Sum},
                     {"操作员", "hyfkmx_czy"},
                     {"备注", "hyfkmx_bz"}},
         .rows = [=](const Row &above, const Asked &) { return bills.RepaymentsOf(above.Text(numberField)); }},
    };
}
