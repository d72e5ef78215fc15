/*
 * Builds the tabs below a booking and keeps the tables and dishes while the dialog is open. The
 * grids themselves hold the data: Tables() and Dishes() read it back from their rows, so there is
 * no second copy to keep in step. ShowCustomer() fills the three customer pages together, and
 * OfferDishes() shows or hides the last tab. Adding goes through chooser dialogs, whose results
 * are appended to what is there.
 */
#include "bookings/entry/booking_pages.h"

#include "bookings/entry/tf_select_ct.h"
#include "bookings/entry/tf_xzcpxx.h"
#include "core/made_row.h"
#include "rules/bookings/booking_board.h"
#include "ui/forms/boxes.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/plain_button.h"
#include "ui/forms/popup_menu.h"

#include <QBoxLayout>
#include <QPushButton>

namespace bookings {

namespace {

struct ListCommand {
    QString caption;
    std::function<void()> run;
};

// The commands stand beside the list, and in its pop-up menu.
QWidget *WithCommands(Grid *list, const std::vector<ListCommand> &commands)
{
    auto *page = new QWidget;
    auto *buttons = new QVBoxLayout;
    auto *both = new QHBoxLayout(page);
    both->setContentsMargins(0, 6, 0, 0);
    both->addWidget(list, 1);
    both->addLayout(buttons);
    for (const ListCommand &command : commands) buttons->addWidget(PlainButton(command.caption, command.run));
    buttons->addStretch();
    // The menu is made when it is opened, long after the caller's list of commands is gone, so it
    // keeps a copy.
    OfferMenu(*list, [commands](PopupMenu &menu) {
        for (const ListCommand &command : commands) menu.Add(command.caption, command.run);
    });
    return page;
}

// The captions serve as keys too: MakeCustomerPage() adds the facts under them and ShowCustomer()
// sets them by the same words. Two equal captions would get in each other's way.
const std::vector<Column> &MemberDetails()
{
    static const std::vector<Column> details = {
        {"客户编号：", "m_bh"},
        {"客户姓名：", "m_mc"},
        {"客户类型：", "hyjb_mc"},
        {"移动电话：", "m_yddh"},
        {"固定电话：", "m_gddh"},
        {"累计消费：", "m_xfje", Amount{}},
        {"卡内余额：", "m_knje", Amount{}},
        {"当前积分：", "m_jf",
         Computed{[](const Row &member) { return member.Quantity("m_jf").Rounded(0).Shortest(); }}},
        {"出生日期：", "m_csrq"},
        {"有效期：", "m_yxq"},
        {"备注：", "m_bz"},
    };
    return details;
}

} // namespace

BookingPages::BookingPages(const Booking &booking)
    : tables_(new Grid({{"餐台类型", "ctlx_mc"},
                        {"餐台编号", "ctxx_bh"},
                        {"餐台名称", "ctxx_mc"},
                        {"容纳人数", "ctxx_rnrs", Number{}}},
                       "ctxx_bh")),
      bills_(new Grid({{"消费日期", "bkjz_jzrq"},
                       {"账单号", "bkjz_bh"},
                       {"账单类型", "kind"},
                       {"餐台号", "tables"},
                       {"餐台名称", "bkjz_ctmclb"},
                       {"消费金额", "bkjz_xfzje", Amount{}},
                       {"营销人员", "staff"}},
                      {})),
      bookings_(new Grid({{"预抵时间", "ydxx_ydsj"},
                          {"餐台号", "ydxx_ctbh"},
                          {"餐台名称", "ctxx_mc"},
                          {"预订时段", "ydxx_ydsd"},
                          {"营销人员", "ydxx_ygmc"},
                          {"备注", "ydxx_bzxx"}},
                         {})),
      details_(new FactsPanel(3)), dishes_(new DishLines)
{
    // The tabs must be added in the order of the Page enum, since its values are used as tab
    // indexes. A saved booking must have a table, as the first one is taken here; a new one may
    // come without.
    addTab(MakeTablesPage(booking.row.IsNew() ? QString() : booking.tables.front().code), "预订餐台");
    addTab(MakeCustomerPage(), "客户详细信息");
    addTab(bills_, "历史消费信息");
    addTab(bookings_, "历史预订信息");
    addTab(MakeDishesPage(), "预订菜品");
    bills_->SetEmptyText("会员的消费记录显示在这里。");
    bookings_->SetEmptyText("该客户以前的预订显示在这里。");

    AddTables(booking.tables);
    for (const BookedDish &dish : booking.dishes) dishes_->Append(dish);
    // A booking without dishes starts with that tab hidden, until OfferDishes() shows it.
    setTabVisible(DishesPage, !booking.dishes.empty());
}

QWidget *BookingPages::MakeTablesPage(const QString &booked)
{
    const auto add = [this] {
        TF_Select_ct chooser;
        if (chooser.Run()) AddTables(chooser.Ticked());
    };
    // The table number is copied, since the function outlives the call that made it. It is empty
    // for a new booking, whose tables can all be taken off again.
    const auto remove = [this, booked] {
        const auto table = tables_->Current();
        // A table that is already booked can't just be dropped from the list: its booking would
        // have to be cancelled, so the operator is sent to that command.
        if (table && table->Text("ctxx_bh") == booked)
            throw Error("餐台[" + table->Trimmed("ctxx_mc") + "]已经预订。不再需要的，请用“取消预订”！");
        if (table && ShowCautionBox("是否要删除该餐台信息?") == BoxAnswer::Confirmed) tables_->RemoveCurrent();
    };
    tables_->setObjectName("tables");
    tables_->SetEmptyText("点击“新增餐台”选择要预订的餐台。");
    return WithCommands(tables_, {{"新增餐台", add}, {"删除餐台", remove}});
}

QWidget *BookingPages::MakeCustomerPage()
{
    for (const Column &detail : MemberDetails()) details_->Add({detail.caption});
    auto *page = new QWidget;
    auto *column = new QVBoxLayout(page);
    column->addWidget(details_);
    column->addStretch();
    return page;
}

QWidget *BookingPages::MakeDishesPage()
{
    const auto add = [this] {
        TF_xzcpxx chooser;
        if (!chooser.Run()) return;
        for (const BookedDish &dish : chooser.Chosen()) dishes_->Append(dish);
    };
    const auto remove = [this] {
        if (dishes_->Current()) dishes_->RemoveCurrent();
    };
    return WithCommands(dishes_,
                        {{"添加菜品", add}, {"删除菜品", remove}, {"修改菜品", [this] { dishes_->EditCurrent(); }}});
}

void BookingPages::AddTables(const std::vector<BookedTable> &tables)
{
    for (const BookedTable &table : tables) {
        // Tables are told apart by their number. With A1 in the list, ticking A1 and A2 adds only
        // A2, and A1 keeps its row.
        if (std::ranges::any_of(tables_->GetRows(), [&](const Row &row) { return row.Text("ctxx_bh") == table.code; }))
            continue;
        // These are the field names of the table rows in the database, so that BookedTableOf() can
        // turn the row back into a table in Tables().
        tables_->Add(MakeRow({{"id", table.id},
                              {"ctlx_mc", table.type},
                              {"ctxx_bh", table.code},
                              {"ctxx_mc", table.name},
                              {"ctxx_rnrs", table.seats}}));
    }
}

std::vector<BookedTable> BookingPages::Tables() const
{
    std::vector<BookedTable> tables;
    for (const Row &row : tables_->GetRows()) tables.push_back(BookedTableOf(row));
    return tables;
}

void BookingPages::ShowCustomer(const Customer &customer)
{
    // Someone who isn't a member gets a row with just a name and a type. The type is filled in
    // only when earlier bookings show that the customer is known.
    const Row walkIn = MakeRow({{"m_mc", customer.name}, {"hyjb_mc", customer.bookings.empty() ? "" : "普通散客"}});
    const Row known = customer.member.value_or(walkIn);
    // Every fact is set, also those the row lacks. Otherwise a walk-in customer would be shown
    // with the balance or birthday of the member looked up before.
    for (const Column &detail : MemberDetails())
        details_->Set(detail.caption, known.Has(detail.field) ? detail.Text(known) : QString());
    bills_->SetRows(customer.bills);
    bookings_->SetRows(customer.bookings);
}

void BookingPages::OfferDishes(bool isOffered)
{
    setTabVisible(DishesPage, isOffered);
    // Offering the dishes also brings their page to the front; withdrawing them goes back to the
    // tables.
    setCurrentIndex(isOffered ? DishesPage : TablesPage);
}

} // namespace bookings
