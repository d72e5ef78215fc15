#include "frontdesk/settlement/tfsettlement_info.h"

#include "core/station_settings.h"
#include "core/tdm.h"
#include "ui/forms/closing_key.h"
#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/remembered_tick.h"
#include "ui/theme/theme.h"

#include <QHBoxLayout>

TFsettlement_info::TFsettlement_info(tdm &dm, const QString &number) : TFbaseform("结账提示")
{
    auto *texts = new QVBoxLayout;
    auto *hint = new QLabel("结账后的消费单，在结账当天可以在“账单管理”\n窗口中进行“反结账”操作，来重新结账。");
    hint->setProperty("role", "caption");
    texts->addWidget(hint);
    texts->addSpacing(8);
    texts->addWidget(new ShownText("确定要对账单[" + number + "]进行结账吗？", "header"));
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
    tick->setFocusPolicy(Qt::NoFocus);
    PressWith(Qt::Key_F2, tick);
    return tick;
}

bool TFsettlement_info::PrintsBill() const { return prints_ && prints_->isChecked(); }

void TFsettlement_info::showEvent(QShowEvent *event)
{
    TFbaseform::showEvent(event);
    ClosingKey::Watch().IgnoreLastKey();
}
