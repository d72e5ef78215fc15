/*
 * Asks for a last confirmation before a bill is settled, showing the tables, the member, the
 * amount due and the change. The figures are read once, in the constructor, so the dialog has to
 * be made after the last change to the settlement. It settles nothing itself: the caller learns
 * the answer from exec and the wish for a receipt from PrintsBill.
 */
#include "frontdesk/settlement/tfsettlement_info.h"

#include "core/station_settings.h"
#include "core/tdm.h"
#include "rules/settlement/settlement.h"
#include "ui/forms/closing_key.h"
#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/facts_panel.h"
#include "ui/forms/remembered_tick.h"
#include "ui/theme/theme.h"

#include <QHBoxLayout>

TFsettlement_info::TFsettlement_info(tdm &dm, const Settlement &settlement) : TFbaseform("结账提示")
{
    const SettlementSums &sums = settlement.Sums();
    auto *facts = new FactsPanel(1, {{"结账餐台：", settlement.TableNames(), "title"}});
    if (!settlement.Member().IsWalkIn()) facts->Add({"会员名称：", settlement.Member().name, "title"});
    // One row for each way the member pays; with none, the amount due follows directly.
    for (const auto &[way, amount] : settlement.MemberPays())
        facts->AddAmount({way + "：", amount.Shortest(), "figure"});
    facts->AddAmount({"应收金额：", sums.due.Shortest(), "amount"});
    facts->AddAmount({"找零金额：", sums.change.Shortest(), "figure"});

    auto *texts = new QVBoxLayout;
    texts->addWidget(facts);
    texts->addSpacing(8);
    texts->addWidget(new ShownText("确定要对账单[" + settlement.number + "]进行结账吗？", "header"));
    auto *hint = new QLabel("结账后的消费单，在结账当天可以在“账单管理”\n窗口中进行“反结账”操作，来重新结账。");
    hint->setProperty("role", "caption");
    texts->addWidget(hint);
    // The tick is made only if this station has a way to give receipts. PrintsBill therefore tests
    // the pointer first.
    if (PrinterIni::receiptWay.In(dm.printer) != ReceiptWay::None) texts->addWidget(prints_ = MakeTick(dm));

    auto *picture = new QLabel;
    picture->setPixmap(ThemeIcon("box-question").pixmap(48, 48));
    auto *top = new QHBoxLayout;
    top->setSpacing(20);
    top->addWidget(picture, 0, Qt::AlignTop);
    top->addLayout(texts);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    page->addLayout(top);
    auto *buttons = new QHBoxLayout;
    buttons->setSpacing(14);
    buttons->addStretch();
    // All keys come to the dialog.
    AddMainButton(buttons, "确认(&Enter)", [this] { accept(); })->setFocusPolicy(Qt::NoFocus);
    AddCancelButton(buttons, "取消(&Esc)")->setFocusPolicy(Qt::NoFocus);
    page->addLayout(buttons);
}

QCheckBox *TFsettlement_info::MakeTick(tdm &dm) const
{
    auto *tick = new RememberedTick("打印结当前账单小票(F2)", dm.tempsetup, "settlement", "isprintbill", true);
    // Without focus it can't take Enter or Space from the dialog; F2 presses it instead.
    tick->setFocusPolicy(Qt::NoFocus);
    PressWith(Qt::Key_F2, tick);
    return tick;
}

bool TFsettlement_info::PrintsBill() const { return prints_ && prints_->isChecked(); }

void TFsettlement_info::showEvent(QShowEvent *event)
{
    TFbaseform::showEvent(event);
    // Done when the dialog appears, not when it is built, so the key ignored is the last one
    // before it was shown.
    ClosingKey::Watch().IgnoreLastKey();
}
