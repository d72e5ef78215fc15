/*
 * Builds the pane beside the table map and fills it: facts about the table, three pages of rows
 * behind tab buttons, and a line with count and sum. Reading clears what belongs to another table
 * or bill and hands the poller a function that queries the database; that one returns a second
 * function, which passes the result to Show. Show writes the facts and leaves rows and sums to
 * ShowRows. The Page values serve as indexes into the tab buttons, the stacked pages and grids_
 * alike, so their orders must agree.
 */
#include "frontdesk/map/bill_pane.h"

#include "rules/receipts/print_bill.h"
#include "rules/tables/tables.h"
#include "screens/front/pos_commands.h"
#include "screens/ordering/order_line_row.h"
#include "ui/forms/commands.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/popup_menu.h"
#include "ui/lists/grid.h"
#include "ui/theme/theme.h"

#include <QButtonGroup>
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QPushButton>
#include <QStackedWidget>

namespace {

struct TableFact {
    const char *caption;
    const char *room = "00小时00分"; // for such a text: the same for each table, so that the map beside never moves
};
// The order is that of the texts in Show: an entry added here needs its text there at the same
// place. The last entry goes into a panel of its own.
const std::vector<TableFact> tableFacts = {{"餐台名称："}, {"餐台状态："}, {"餐台类型："},
                                           {"宾客人数："}, {"餐台区域："}, {"服务员工："},
                                           {"最低消费："}, {"换台情况："}, {"开台时间：", "0000-00-00 00:00"},
                                           {"在店时长："}, {"开台备注："}};

// They keep their widths, whichever table is chosen. What they sum up to stands below.
std::vector<Column> LineColumns()
{
    return {
        ServingStateColumn(),
        {"菜品", "bkkdmx_cpmc", DishWithRequests("bkkdmx_cpmc", "bkkdmx_bz")},
        {.caption = "单位", .field = "bkkdmx_cpdw", .widest = "单位"},
        {.caption = "单价", .field = "bkkdmx_cpdzdj", .format = Amount{}, .widest = "1000.00"},
        {.caption = "数量", .field = "bkkdmx_cpsl", .format = Shortest{}, .widest = "-100"},
        {.caption = "金额", .field = "bkkdmx_cpzje", .format = Amount{}, .widest = "-1000.00"},
    };
}

std::vector<Column> SettlementColumns()
{
    return {
        {"账单号", "bkjz_bh", PlainText{}, Footer::Count},
        {"餐台名称", "bkjz_ctmclb"},
        {"结算时间", "bkjz_jzrq"},
        {"收银员", "bkjz_czy"},
        {"会员编号", "bkjz_hybh"},
        {"宾客人数", "bkjz_bkrs", Number{}},
        {"优惠方案", "bkjz_yhfamc"},
        {"消费金额", "bkjz_xfzje", Amount{}},
        {"实收金额", "ssje", Amount{}},
        {"优惠金额", "bkjz_yhzje", Amount{}},
        {"欠款金额", "bkjz_gzje", Amount{}},
        {"进店时间", "bkjz_jdsj"},
        {"结账备注", "bkjz_jzbz"},
    };
}

void OfferReprint(Grid &settlements)
{
    OfferMenu(settlements, [&settlements](PopupMenu &menu) {
        // Without a current row the menu gets no entry. The action keeps its own copy of the
        // number, since settlement ends with this function.
        if (const auto settlement = settlements.Current())
            menu.Add("补打结账单", [number = settlement->Text("bkjz_bh")] { ReprintSettledBill(DM(), number); });
    });
    settlements.setObjectName("settlements");
    settlements.setToolTip("点击右键，可补打结账单！");
}

// On an empty list: what would be here, and how it comes there.
QString WordFor(const TTableInfo &table, bool onlyMine)
{
    // What is left after the first three checks is a table whose next step is something other than
    // opening it, so the hint speaks of ordering.
    if (table.code.isEmpty()) return "点击餐台，可查看它的账单。";
    const auto next = NextStep(table);
    if (next == TableCommand::OpenForGuests) return "还没有开台。按F8开台。";
    if (!next) return "在餐台上点击鼠标右键，可更改它的状态。";
    return onlyMine ? "本人还没有加单。按F9点菜。" : "还没有点菜。按F9点菜。";
}

} // namespace

BillPane::BillPane(const LoginState &login) : login_(login)
{
    setObjectName("pright");
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 0, 0, 0);

    auto *box = new QGroupBox("餐台信息");
    auto *pairs = new FactsPanel(2), *note = new FactsPanel(1);
    for (const auto &[caption, room] : tableFacts) {
        // Before push_back, size() is the index of the new entry: of the eleven, 0 to 9 go to
        // pairs and 10, the remark, to note. Afterwards it counts from one, so the object names
        // run from T1 to T11.
        facts_.push_back((facts_.size() + 1 < tableFacts.size() ? pairs : note)->Add({caption}));
        facts_.back()->setObjectName(QString("T%1").arg(facts_.size()));
        facts_.back()->setMinimumWidth(fontMetrics().horizontalAdvance(room) + 2);
    }
    auto *rows = new QVBoxLayout(box);
    rows->addWidget(pairs);
    rows->addWidget(note);
    page->addWidget(box);

    auto *tabs = new QHBoxLayout;
    auto *group = new QButtonGroup(this);
    pages_ = new QStackedWidget;
    for (const auto &[caption, name] :
         {std::pair{"消费账单", "ImgBtn15"}, {"本人加单", "ImgBtn16"}, {"最近账单", "ImgBtn17"}}) {
        // Taken before the page is added, so the three get 0, 1 and 2, the values of WholeBill,
        // AddedByMe and Settlements.
        const int number = pages_->count();
        auto *tab = new QPushButton(caption);
        tab->setObjectName(name);
        tab->setCheckable(true);
        tab->setFocusPolicy(Qt::NoFocus);
        tab->setChecked(number == WholeBill);
        group->addButton(tab);
        OnClick(tab, [this, number] {
            // The page turns first, because Reading takes the page to load from pages_.
            // onPageTurned must be set before the first click.
            pages_->setCurrentIndex(number);
            onPageTurned();
        });
        tabs->addWidget(tab);
        grids_.push_back(new Grid(number == Settlements ? SettlementColumns() : LineColumns()));
        pages_->addWidget(grids_.back());
        if (number != Settlements) grids_.back()->MakeDense();
    }
    page->addLayout(tabs);
    OfferReprint(*grids_[Settlements]);
    page->addWidget(pages_, 1);

    auto *sums = new QHBoxLayout;
    sums->addWidget(count_ = new QLabel);
    count_->setProperty("role", "caption");
    sums->addStretch();
    sums->addWidget(sum_ = new QLabel);
    sum_->setProperty("role", "amount");
    sum_->setMinimumHeight(sum_->sizeHint().height()); // the list above keeps its height
    page->addLayout(sums);
}

TableDetails BillPane::Read(const BillDetails &details, const TTableInfo &table, int page, const QString &operatorName)
{
    if (page == Settlements) return details.WithLatestSettlements(table, operatorName);
    return details.WithLines(table, page == AddedByMe ? operatorName : QString());
}

Poller::Read BillPane::Reading(const TTableInfo &table)
{
    // The bill counts as well as the table: the same table with a new bill starts from a cleared
    // pane. If both are unchanged, the old content stays until the new one arrives.
    if (table.code != table_.code || table.bill != table_.bill) Clear();
    table_ = table;
    // Table, page and name are copied when the reading is asked for, so the query takes nothing
    // from the widgets. If the page has been turned meanwhile, the inner function drops the
    // result: rows read for page 0 must not appear under the sums of page 2.
    return [this, table, page = pages_->currentIndex(), name = login_.OperatorName](Database &db) {
        return [this, content = Content{table, page, Read(BillDetails(db), table, page, name)}] {
            if (content.page == pages_->currentIndex()) Show(content);
        };
    };
}

void BillPane::Show(const Content &content)
{
    const auto &[table, page, details] = content;
    const auto &[facts, rows] = details;
    // Eleven empty texts, which blank the labels when no table is chosen.
    QStringList texts(int(tableFacts.size()));
    if (!table.code.isEmpty()) {
        texts = {table.name,     TableStateName(int(table.state)),
                 facts.type,     QString::number(table.guests),
                 table.areaName, facts.waiters,
                 facts.minimum,  facts.movedFrom,
                 table.openedAt, facts.stay,
                 table.note};
    }
    for (size_t i = 0; i < facts_.size(); ++i) facts_[i]->setText(texts[int(i)]);
    if (page != Settlements) grids_[size_t(page)]->SetEmptyText(WordFor(table, page == AddedByMe));
    ShowRows(page, rows);
}

void BillPane::Clear()
{
    for (QLabel *fact : facts_) fact->clear();
    // The settlements stay, as they are the operator's and not those of one bill.
    for (const Page page : {WholeBill, AddedByMe}) {
        grids_[page]->SetEmptyText({});
        grids_[page]->SetRows({});
    }
    count_->clear();
    sum_->clear();
}

void BillPane::ShowRows(int page, const Rows &rows)
{
    grids_[size_t(page)]->SetRows(rows);
    if (page == Settlements) {
        count_->setText("说明：此处显示当前操作员最近开具的25笔账单。");
        sum_->clear();
        return;
    }
    Quantity count;
    // Quantities add up with their sign: lines of 3 and -1 show 2.
    for (const Row &line : rows) count += line.Quantity("bkkdmx_cpsl");
    count_->setText("菜品数量：" + count.Shortest());
    SetRole(*sum_, rows.empty() ? "caption" : "amount");
    sum_->setText((page == AddedByMe ? "加单金额：" : "消费金额：") + Due(rows).Text());
}
