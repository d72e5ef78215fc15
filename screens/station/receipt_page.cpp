#include "screens/station/receipt_page.h"

#include "devices/printing/tposprintbmp.h"
#include "rules/receipts/receipt_style.h"
#include "screens/station/print_options.h"
#include "screens/station/stored_choice.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"

#include <QFileDialog>
#include <QFormLayout>
#include <QImageReader>
#include <QPushButton>

namespace {

const QString section = "one";

} // namespace

ReceiptPage::ReceiptPage(tdm &dm, const QStringList &stationPrinters)
    : dm_(dm), panel_(new QWidget),
      mode_(new ChoiceEdit({{"0", "不使用前台账单、寄存票据打印功能"}, {"1", "使用小票打印机打印前台账单、寄存票据"}})),
      brand_(new ChoiceEdit(Numbered(PrinterBrandList()))), size_(new ChoiceEdit(Numbered(PrintSizes()))),
      details_(new ChoiceEdit(Numbered({"1.按点菜时间先后打印", "2.按点菜时间分小类打印", "3.按点菜时间分大类打印",
                                        "4.对同种菜品累计后打印", "5.对同种菜品累计后分小类打印", "6.对同种菜品累计后分大类打印",
                                        "7.只打印菜品小类合计不打印明细", "8.只打印菜品大类合计不打印明细"}))),
      style_(new StoredChoice(ReceiptStyle::Names(dm.db))), printer_(new StoredChoice(stationPrinters)), emptyLines_(new NumberEdit),
      copies_(new NumberEdit)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 0);
    page->setSpacing(14);
    auto *rows = new QFormLayout;
    rows->addRow("打印方式设置：", mode_);
    page->addLayout(rows);
    auto *columns = new QHBoxLayout(panel_);
    columns->setContentsMargins(0, 0, 0, 0);
    columns->setSpacing(24);
    columns->addLayout(MakePaper(), 1);
    columns->addLayout(MakeTexts(), 1);
    page->addWidget(panel_);
    page->addStretch();
    connect(mode_, &QComboBox::currentIndexChanged, this, [this] { panel_->setVisible(mode_->Value() == "1"); });
}

QLayout *ReceiptPage::MakePaper()
{
    auto *rows = new QFormLayout;
    rows->setVerticalSpacing(10);
    rows->addRow("选择小票格式：", style_);
    rows->addRow("选择小票打印机：", printer_);
    rows->addRow("小票打印机品牌：", brand_);
    rows->addRow("账单明细打印：", details_);
    rows->addRow("账单表头字体：", size_);
    rows->addRow("账单尾部打印空行：", emptyLines_);
    rows->addRow("账单自动打印份数：", copies_);
    return rows;
}

QLayout *ReceiptPage::MakeTexts()
{
    auto *rows = new QFormLayout;
    rows->setVerticalSpacing(10);
    auto *pictureLine = new QHBoxLayout;
    pictureLine->addWidget(picture_ = new QLineEdit);
    auto *choose = new QPushButton("…");
    choose->setAutoDefault(false);
    OnClick(choose, [this] { ChoosePicture(); });
    pictureLine->addWidget(choose);
    rows->addRow("单位标志图片：", pictureLine);
    static_cast<QLabel *>(rows->labelForField(pictureLine))->setBuddy(picture_);

    const auto addText = [&](const char *caption, const char *key, const char *missing) {
        texts_.push_back({key, missing, new QLineEdit});
        rows->addRow(caption, texts_.back().field);
    };
    addText("账单小票标题：", "billtitle", "  ##通常填写酒店名称##  ");
    addText("账单小票脚注1：", "billfooter1", "通常填写预订电话：123456");
    addText("账单小票脚注2：", "billfooter2", "通常填写欢迎辞！");
    addText("账单小票脚注3：", "billfooter3", "通常填写广告词");

    const auto addTick = [&](const char *caption, const char *key) {
        ticks_.push_back({key, new TickEdit(caption, false)});
        rows->addRow(ticks_.back().field);
    };
    addTick("账单明细中打印退菜菜品信息", "foodback");
    addTick("合并的账单按餐台分别显示明细", "autoadd");
    addTick("结账时自动打开钱箱", "moneybox");
    addTick("使用自动切纸功能", "cutpaper");
    return rows;
}

void ReceiptPage::ChoosePicture()
{
    const QString file =
        QFileDialog::getOpenFileName(this, "选择单位标志图片", {}, "位图文件（*.bmp）(*.bmp *.BMP);;JPG文件（*.jpg）(*.jpg *.JPG)");
    if (file.isEmpty()) return;
    TPosPrintBmp(file).GetPrintData(); // throws when it can't be printed
    const QSize size = QImageReader(file).size();
    if (size.width() > 500 || size.height() > 500)
        return ShowMessageBox("标志图片规格超出限制。<br>总像素(宽度像素数*高度像素数），不能超过25万！");
    picture_->setText(file);
}

void ReceiptPage::Load()
{
    const Settings &file = dm_.printer;
    const auto number = [&](const char *key, int missing = 0) { return QString::number(file.Number(section, key, missing)); };
    mode_->SetValue(number("printtype"));
    style_->SetValue(file.Text(section, "billstyle", "58mm小票样式"));
    printer_->SetValue(file.Text(section, "printer"));
    brand_->SetValue(number("printertype"));
    details_->SetValue(number("printdetailtype"));
    size_->SetValue(number("titlefontstyle"));
    emptyLines_->setText(number("blanknum", 3));
    copies_->setText(number("billnum", 1));
    picture_->setText(file.Text(section, "imagepath"));
    for (const Text &text : texts_) text.field->setText(file.Text(section, text.key, text.missing));
    for (const Tick &tick : ticks_) tick.field->setChecked(file.Flag(section, tick.key));
    panel_->setVisible(mode_->Value() == "1");
}

std::optional<Refusal> ReceiptPage::WhyNot() const
{
    const bool prints = mode_->Value() == "1";
    if (prints && !style_->HasChoice()) return Refusal{"请选择前台账单、寄存票据打印时要用的小票格式！", style_};
    if (prints && !printer_->HasChoice()) return Refusal{"请选择前台账单、寄存票据打印时要用的小票打印机！", printer_};
    if (!HoldsNumber(emptyLines_)) return Refusal{"账单尾部打印空行数量设置不正确，请检查！", emptyLines_};
    if (!HoldsNumber(copies_)) return Refusal{"账单自动打印数量设置不正确，请检查！", copies_};
    if (prints && emptyLines_->Value() == 0) return Refusal{"账单尾部打印空行数量只能是大于零的整数！", emptyLines_};
    if (prints && copies_->Value() == 0) return Refusal{"账单自动打印数量只能是大于零的整数！", copies_};
    const QString picture = picture_->text().trimmed();
    if (!picture.isEmpty() && !QFileInfo::exists(picture)) return Refusal{"指定的单位标志图片文件不存在。请确认！", picture_};
    return {};
}

void ReceiptPage::Save()
{
    Settings &file = dm_.printer;
    const auto write = [&](const char *key, const ChoiceEdit *field) {
        if (!field->Value().isEmpty()) file.WriteNumber(section, key, field->Value().toInt());
    };
    write("printtype", mode_);
    write("printertype", brand_);
    write("printdetailtype", details_);
    write("titlefontstyle", size_);
    file.WriteText(section, "billstyle", style_->Value());
    file.WriteText(section, "printer", printer_->Value());
    file.WriteNumber(section, "blanknum", emptyLines_->Value());
    file.WriteNumber(section, "billnum", copies_->Value());
    file.WriteText(section, "imagepath", picture_->text());
    for (const Text &text : texts_) file.WriteText(section, text.key, text.field->text());
    for (const Tick &tick : ticks_) file.WriteFlag(section, tick.key, tick.field->Value());
}
