/*
 * Shows a few printing flags as ticks and a row of buttons that open the report designer on sample
 * data. The ticks travel with their keys in ticks_, so Load and Save are plain loops over that
 * list. The designers work apart from both and open at once on a click.
 */
#include "screens/station/template_panel.h"

#include "rules/receipts/bill_template.h"
#include "rules/receipts/template_samples.h"
#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/plain_button.h"
#include "ui/templates/report_designer.h"

#include <QGroupBox>

TemplatePanel::TemplatePanel(tdm &dm) : dm_(dm)
{
    auto *habits = new QGroupBox("打印选项");
    auto *ticks = new QVBoxLayout(habits);
    const auto addTick = [&](const QString &key, const QString &caption) {
        // This pair is what Load and Save go by, so a further flag needs just one more addTick
        // call.
        ticks_.push_back({key, new TickEdit(caption, false)});
        ticks->addWidget(ticks_.back().second);
    };
    addTick(BillTemplateKey::PreviewsList, "打印消费清单时，显示打印预览界面");
    addTick(BillTemplateKey::PreviewsBill, "打印宾客结账单时，显示打印预览界面");
    addTick(BillTemplateKey::MarksReturns, "在客结账单上，打印出退菜菜品信息");
    addTick(BillTemplateKey::InOrderOfTime, "打印时，按点菜先后顺序进行打印");

    auto *templates = new QGroupBox("打印格式");
    auto *buttons = new QHBoxLayout(templates);
    const auto addDesigner = [&](const QString &caption, std::function<ReportData()> sample) {
        // The sample is made at the click, not with the panel, so it reflects the data of that
        // moment; dm must outlive the buttons.
        buttons->addWidget(PlainButton(caption, [sample = std::move(sample)] { ReportDesigner(sample()).exec(); }));
    };
    addDesigner("修改宾客结账单格式", [&dm] { return SampleBill(dm); });
    addDesigner("修改物品寄存单格式", [&dm] { return SampleDeposit(dm, DepositKind::Belongings); });
    addDesigner("修改商品寄存单格式", [&dm] { return SampleDeposit(dm, DepositKind::Goods); });
    buttons->addStretch();

    auto *rows = new QVBoxLayout(this);
    rows->setContentsMargins(0, 0, 0, 0);
    rows->setSpacing(14);
    rows->addWidget(habits);
    rows->addWidget(templates);
}

void TemplatePanel::Load()
{
    for (const auto &[key, tick] : ticks_) tick->setChecked(dm_.printer.Flag("one", key));
}

void TemplatePanel::Save()
{
    for (const auto &[key, tick] : ticks_) dm_.printer.WriteFlag("one", key, tick->Value());
}
