/*
 * Lets the operator put together a party of tables and assign waiters. The left side offers
 * openable tables by area, or shows the booked ones; the right side shows the party. A press on an
 * offered table changes task_.party, from which both the marks on the left and the grid on the
 * right follow. Save takes over what was typed and hands the result to the task.
 */
#include "screens/table_service/tfopentable_group.h"

#include "core/quantities.h"
#include "core/tdm.h"
#include "rules/staff/employees.h"
#include "screens/table_service/free_tables.h"
#include "screens/table_service/party_grid.h"
#include "screens/table_service/registration_parts.h"
#include "ui/forms/facts_panel.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QGroupBox>

#include <algorithm>

namespace {

const char *TitleOf(PartyTask::Occasion occasion)
{
    switch (occasion) {
    case PartyTask::BookedParty: return "团体开台(预订)";
    case PartyTask::MoreTables: return "增加餐台";
    default: return "团体开台";
    }
}

} // namespace

// The task is held by reference and changed in place, so it must outlive the dialog.
tfopentable_group::tfopentable_group(const PartyTask &task)
    : ChoiceDialog(TitleOf(task.occasion)), task_(task), employees_(Employees(DM().db).ServingGuests()),
      map_(DM().db, DM().login)
{
    map_.Load();
    // Made before the two sides, since MakeChoice and MakeBooking both put it into their layout.
    // The callback looks into the party when called, so it keeps no list of marks of its own.
    tables_ = new FreeTables(DM().printer, [this](const QString &code) { return PickedAs(code).has_value(); });

    auto *sides = new QHBoxLayout;
    sides->setSpacing(14);
    // Just one of the two is built. For a booked party areas_ stays null and no press handler is
    // set, so the tables are only shown.
    sides->addWidget(task.occasion == PartyTask::BookedParty ? MakeBooking() : MakeChoice(), 6);
    sides->addWidget(MakeParty(), 4);
    Page().addLayout(sides, 1);

    if (task.offersOrdering) Bar().addWidget(orderNext_ = MakeOrderNextTick());
    AddLastButtons([this] { Save(); });

    resize(1080, 600);
    tables_->setFocus();
}

QWidget *tfopentable_group::MakeChoice()
{
    auto *box = new QGroupBox("可选餐台");
    auto *parts = new QHBoxLayout(box);
    parts->addWidget(areas_ = new QListWidget);
    areas_->setFixedWidth(110);
    for (const TableMap::Area &area : map_.Areas()) areas_->addItem(area.name);
    parts->addWidget(tables_, 1);

    tables_->onPressed = [this](const TTableInfo &table) { Press(table); };
    connect(areas_, &QListWidget::currentRowChanged, this, [this](int area) { ShowArea(area); });
    // Must follow the connect: the change of row is what fills the tables for the first area.
    areas_->setCurrentRow(0);
    return box;
}

QWidget *tfopentable_group::MakeBooking()
{
    auto *box = new QGroupBox("当前预订信息");
    auto *parts = new QVBoxLayout(box);
    // Needs at least one row. The guest's data is taken from the first, while each row adds a
    // table below.
    const Row &booking = task_.booking.front();
    parts->addWidget(new FactsPanel(2, {
                                           {"宾客姓名：", booking.Trimmed("ydxx_khmc")},
                                           {"联系电话：", booking.Trimmed("ydxx_lxdh")},
                                           {"预留时间：", booking.Text("ydxx_blsc")},
                                           {"预订押金：", booking.Amount("ydxx_ydyj").Shortest(), "alarm"},
                                       }));
    parts->addWidget(new QLabel("已预订餐台："));
    parts->addWidget(tables_, 1);

    std::vector<TTableInfo> booked;
    for (const Row &row : task_.booking)
        booked.push_back({.code = row.Trimmed("ctxx_bh"),
                          .name = row.Trimmed("place"),
                          .state = TableState::Reserved,
                          .seats = row.Int("ctxx_rnrs")});
    tables_->SetTables(booked);
    return box;
}

QWidget *tfopentable_group::MakeParty()
{
    auto *box = new QGroupBox("已选餐台");
    auto *parts = new QVBoxLayout(box);
    parts->addWidget(party_ = new PartyGrid(task_.party.tables, employees_), 1);
    party_->ShowTables();
    return box;
}

void tfopentable_group::ShowArea(int area)
{
    std::vector<TTableInfo> free;
    // The list reports -1 when no row is current, and then no tables are shown. Otherwise the row
    // is the index into Areas(), as the list was filled in that order.
    if (area >= 0)
        for (const TTableInfo &table : map_.Tables(TableMap::AllStates, map_.Areas()[size_t(area)].code))
            if (IsOpenable(table.state)) free.push_back(table);
    tables_->SetTables(std::move(free));
}

std::optional<QString> tfopentable_group::PickedAs(const QString &code) const
{
    for (const PartyTable &table : task_.party.tables)
        if (SameCode(table.code, code)) return table.code;
    return {};
}

void tfopentable_group::Press(const TTableInfo &table)
{
    // A second press on the same table takes it out again.
    if (const auto picked = PickedAs(table.code)) task_.party.Leave(*picked);
    else task_.party.Pick(table.code, table.name);
    party_->ShowTables();
}

void tfopentable_group::Save()
{
    // Typed text that isn't accepted stops the saving before the task is asked.
    if (!party_->TakeTyped()) return;
    tables_->setFocus(); // where he goes on when it is refused
    try {
        // Without the tick box orderNext_ is null, and the task is told false.
        task_.accept(orderNext_ && orderNext_->isChecked());
    } catch (const Incomplete &) {
        party_->GoToWaiters();
        // Thrown on for the caller to deal with; accept() below is skipped, so the dialog stays
        // open with the waiters in focus.
        throw;
    }
    accept();
}
