/*
 * Shows what the current operator has taken, hands the shift over to the next one and lists
 * earlier handovers on a second tab. The constructor computes shift_ once, and the figures, the
 * printed report and the handover all work from it. HandOver adds the entered amounts and the
 * note, then passes it to handover_, which calls back for the next login. The outcome decides
 * whether the window stays, closes, or closes and ends the program.
 */
#include "screens/front/accounts/tfchange_duty.h"

#include "rules/catalogue/payment_methods.h"
#include "rules/receipts/handover_sheet.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/plain_button.h"
#include "ui/forms/popup_menu.h"
#include "ui/forms/remembered_tick.h"
#include "ui/lists/report_page.h"
#include "ui/theme/theme.h"
#include "ui/touch/keypad.h"
#include "ui/touch/touch_screen.h"

#include <QGroupBox>
#include <QTabWidget>

namespace {

const QString historyTitle = "交班历史记录";

// Text columns come first, then the amounts, each with a sum in the footer. `ways` supplies the
// captions of the payment methods, so these follow the names set up for them.
std::vector<Column> HistoryColumns(const QStringList &ways)
{
    const auto taken = [&](Tender tender) { return TakingsCaption(ways, tender); };
    std::vector<Column> columns = {
        {"交接时间", "jbgl_rq"}, {"交班人", "jbgl_jczy"}, {"接班人", "jbgl_xczy"}, {"备注", "jbgl_jbbz"}};
    // The first entry spells out the pair type, and the other entries take theirs from it.
    for (const auto &[caption, field] : {std::pair<QString, const char *>{"交接金额", "jbgl_jbzje"},
                                         {"当班营业款", "jbgl_yykzje"},
                                         {"前班结余", "jbgl_qbjy"},
                                         {"上缴营业款", "jbgl_sjyyk"},
                                         {"下放备用金", "jbgl_xfyyk"},
                                         {taken(Tender::Cash), "jbgl_xjsk"},
                                         {taken(Tender::StoredValue), "jbgl_czksk"},
                                         {taken(Tender::BankCard), "jbgl_yhksk"},
                                         {taken(Tender::Voucher), "jbgl_djqsk"},
                                         {taken(Tender::Other1), "jbgl_qtsk1"},
                                         {taken(Tender::Other2), "jbgl_qtsk2"},
                                         {"开发票金额", "jbgl_kfpje"},
                                         {"发放代金券总额", "jbgl_ffdjqje"},
                                         {"宾客预付款", "jbgl_bkyfje"}})
        columns.push_back({caption, field, Amount{}, Footer::Sum});
    return columns;
}

} // namespace

// Members are built in the order of their declaration, so handover_ has to stay declared before
// shift_, which is computed through it.
tfchange_duty::tfchange_duty(tdm &dm, LogInNext logInNext)
    : TFbaseform("操作员交班"), dm_(dm), logInNext_(std::move(logInNext)), handover_(dm),
      shift_(handover_.ComputeShiftTakings())
{
    auto *tabs = new QTabWidget;
    auto *history = MakeHistory();
    tabs->addTab(MakeSummary(), "当班信息汇总 ");
    tabs->addTab(history, "交班记录信息 ");

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    // Prints shift_ as it stands: before a handover is tried, the entered amounts and the note are
    // not yet in it.
    PressWith(Qt::Key_F4, AddButton(bar, "打印交班清单", [this] { PrintHandoverReport(dm_, shift_); }));
    bar->addStretch();
    QPushButton *handOver = AddButton(bar, "确定交班", [this] { HandOver(); });
    handOver->setProperty("role", "till");
    handOver->setDefault(true);
    // Applies the style for the role now, because the size hint taken below should already reflect
    // it.
    handOver->ensurePolished();
    AddCancelButton(bar);
    // Whoever looks for an old handover doesn't mean to make one.
    const auto isHistory = [=] { return tabs->currentWidget() == history; };
    // Measured while the button has its "till" look, so it doesn't shrink when the history tab
    // takes that look away.
    handOver->setMinimumSize(handOver->sizeHint());
    // On the history tab the button can still be clicked, but it is no longer the default one, and
    // F5 repeats the query instead of handing over.
    connect(tabs, &QTabWidget::currentChanged, this, [=] {
        handOver->setDefault(!isHistory());
        SetRole(*handOver, isHistory() ? "" : "till");
    });
    OnKey(this, Qt::Key_F5, [=, this] {
        if (isHistory()) history->Query();
        else HandOver();
    });

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 10, 14, 14);
    page->setSpacing(14);
    page->addWidget(tabs, 1);
    page->addLayout(bar);
    resize(IsTouchScreen() ? QSize(1000, 700) : QSize(900, 600));
    // MakeSummary has created this field by way of MakeEntries, so the focus can be set only after
    // the tabs are built. With the Tab reason a Qt line edit selects its text, and typing replaces
    // it.
    handedUp_->setFocus(Qt::TabFocusReason);
}

QWidget *tfchange_duty::MakeSummary()
{
    auto *summary = new QWidget;
    auto *rows = new QVBoxLayout(summary);
    rows->setContentsMargins(0, 14, 0, 0);
    rows->setSpacing(14);
    rows->addWidget(new FactsPanel(
        FactsPanel::OneRow, {{"当班时间：", shift_.start + " 至 " + shift_.end}, {"当班操作员：", shift_.giver}}));
    rows->addWidget(MakeFigures());
    auto *entries = new QHBoxLayout;
    entries->setSpacing(14);
    entries->addWidget(MakeEntries(), 1);
    if (IsTouchScreen()) {
        auto *keys = new Keypad(Keypad::Calculator);
        keys->FillItsPlace();
        // Both fields exist by now, as MakeEntries ran a few lines above; the keypad must not be
        // wired before that.
        keys->FollowFocus({handedUp_, floatLeft_});
        entries->addWidget(keys, 1);
    }
    rows->addLayout(entries);
    rows->addStretch();
    return summary;
}

// Writes the amounts as fixed text from shift_. What is typed later into the entry fields doesn't
// change these figures.
QWidget *tfchange_duty::MakeFigures() const
{
    const ShiftTakings &took = shift_.takings;
    auto *figures = new FactsPanel(3);
    const auto add = [&](const QString &caption, Money amount, const QString &role = {}) {
        figures->AddAmount({caption, amount.Text(), role});
    };
    const QStringList ways = PaymentMethods::Names(dm_.db);
    for (int way = 0; way < ways.size(); ++way) {
        // The place of a name in `ways` is taken as its Tender number, so the two orders must
        // agree. Methods found in countedAsCash are set off by the "alarm" role.
        const bool countsAsCash = std::ranges::count(shift_.countedAsCash, Tender(way)) > 0;
        add(TakingsCaption(ways, Tender(way)) + "：", took.By(Tender(way)), countsAsCash ? "alarm" : "");
    }
    add("宾客预付款：", took.deposits);
    add("挂账总额：", took.charged);
    figures->NextRow();
    add("开发票金额：", took.invoiced);
    add("发放代金券：", took.vouchersHanded);
    figures->NextRow();
    add("前班结余：", shift_.carried, "title");
    add("营业总金额：", shift_.Total(), "title");
    add("交接总金额：", shift_.HandedOver(), "amount");

    auto *group = new QGroupBox("营业情况");
    auto *rows = new QVBoxLayout(group);
    rows->addWidget(figures);
    for (const char *note : {"(注：营业总金额指营业过程中，以现金方式收取的金额合计)",
                             "(注：交接总金额指前班结余金额和本班营业总金额的合计)"})
        rows->addWidget(new ShownText(note, "caption"));
    return group;
}

QWidget *tfchange_duty::MakeEntries()
{
    auto *group = new QGroupBox("交接情况");
    auto *rows = new QGridLayout(group);
    // These assignments set the fields that HandOver reads later. Both accept amounts below zero.
    AddRow(rows, "上缴营业款：", handedUp_ = (new MoneyEdit)->AllowNegative())->addStretch(1);
    AddRow(rows, "下放备用金：", floatLeft_ = (new MoneyEdit)->AllowNegative())->addStretch(1);
    note_ = new TextEdit({}, 199);
    // On a touch screen no layout takes the note, so the group is made its parent here; otherwise
    // nothing would own it. It exists even when hidden, because HandOver reads it in either case.
    note_->setParent(group);
    if (IsTouchScreen()) note_->hide();
    else AddRow(rows, "交班备注：", note_);
    // The tick keeps its state in tempsetup under these two names; HandOver asks for it once the
    // handover is done.
    prints_ = new RememberedTick("在完成交班后，自动打印交班小票", dm_.tempsetup, "automemory", "print_dutybill");
    rows->addWidget(prints_, rows->rowCount(), 1);
    for (QWidget *field : std::initializer_list<QWidget *>{handedUp_, floatLeft_, note_, prints_}) WalkWithKeys(field);
    return group;
}

// The operators and the payment names are read once, when the page is built. In the row function
// chosen[0] is the operator, since that is the only choice list.
ReportPage *tfchange_duty::MakeHistory()
{
    auto *history = new ReportPage({
        .filters = {.range = {"时间段：", Precision::Day},
                    .lists = {{"交班操作员：", "所有操作员", NamedOptions(handover_.Operators())}}},
        .lists = {{.title = historyTitle,
                   .columns = HistoryColumns(PaymentMethods::Names(dm_.db)),
                   .rows = [this](const Asked &asked) { return handover_.History(asked.days, asked.chosen[0]); }}},
    });
    Grid &list = history->GetGrid();
    // Shared by the menu entry and the button below. It refers to the grid, which belongs to the
    // page that holds both.
    const auto print = [&list] { printgrid(list, historyTitle); };
    list.setToolTip("单击鼠标右键，可导出数据");
    OfferMenu(list, [&list, print](PopupMenu &menu) {
        menu.Add("打印", print);
        menu.Add("导出到Excel文档", [&list] { ExportGridToXls(list, historyTitle); });
    });
    history->Filters().layout()->addWidget(PlainButton("打印", print));
    return history;
}

// From the next one's login on, the window closes whatever comes of it: its figures are no longer those of the
// operator. Until then it stays, with what was counted.
void tfchange_duty::HandOver()
{
    // Both amounts are checked before shift_ is touched. The first bad one gets its message and
    // the focus, and ends the attempt.
    for (const auto &[field, refusal] :
         {std::pair{handedUp_, "营业款输入不正确。请重新输入！"}, {floatLeft_, "备用金输入不正确。请重新输入！"}}) {
        if (field->IsNumber()) continue;
        ShowMessageBox(refusal);
        field->setFocus();
        // selectAll() returns nothing, so this line both marks the text for overtyping and leaves
        // HandOver.
        return field->selectAll();
    }
    // Written anew at each attempt, so after a declined handover the entries can be corrected and
    // tried again.
    shift_.handedUp = handedUp_->Value();
    shift_.floatLeft = floatLeft_->Value();
    shift_.note = note_->Value();
    // The starting value matters: an error before the next login leaves it at Declined, and the
    // window stays open.
    auto outcome = ShiftHandover::Outcome::Declined;
    ShowErrorsOf([&] {
        outcome = handover_.HandOver(shift_, [&](const QString &takenOver) {
            hide();
            // Set before the login starts. If an error is thrown from here on, the assignment from
            // handover_.HandOver never happens, and this value still makes the window close. On a
            // normal return that assignment replaces it.
            outcome = ShiftHandover::Outcome::Done;
            return logInNext_(takenOver);
        });
        // exit(0) only tells the event loop to stop. The code runs on, and accept() below still
        // closes the window.
        if (outcome == ShiftHandover::Outcome::NobodyLoggedIn) QCoreApplication::exit(0);
        // Printed inside ShowErrorsOf, so an error in printing is shown but doesn't keep the
        // window from closing. The handover itself is done by then.
        if (outcome == ShiftHandover::Outcome::Done && prints_->isChecked()) PrintHandoverReport(dm_, shift_);
    });
    if (outcome != ShiftHandover::Outcome::Declined) accept();
}

// The login callback is moved into the window, which lives until exec() returns.
void ShowChangeDuty(LogInNext logInNext) { tfchange_duty(DM(), std::move(logInNext)).exec(); }
