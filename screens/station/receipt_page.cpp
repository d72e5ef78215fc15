/*
 * Lets the operator choose how receipts are printed and shows a live sample of the result. Load
 * copies the printer settings into the fields and fetches sample lines; from then on a change of
 * style, layout, title, footers or the tick for returned dishes redraws the sample through Look,
 * which reads the fields and not the stored settings. The chosen way decides whether the receipt
 * printer's panel, the templates or neither is visible. WhyNot judges the fields before they are
 * saved, and Save writes them back, including those of a hidden panel.
 */
#include "screens/station/receipt_page.h"

#include "core/station_settings.h"
#include "devices/printing/tposprintbmp.h"
#include "rules/receipts/template_lines.h"
#include "screens/station/printer_choice.h"
#include "screens/station/receipt_view.h"
#include "screens/station/settings_fields.h"
#include "screens/station/style_combo.h"
#include "screens/station/template_panel.h"
#include "screens/station/tfprint_style2.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/file_choice.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/plain_button.h"

#include <QFormLayout>
#include <QImageReader>
#include <QPushButton>

namespace {

// Builds a row that reads as a sentence, with the number between two texts. A form row given a
// layout gets no buddy by itself, so the caption is tied to the number field here.
void AddCount(QFormLayout &rows, const QString &before, NumberEdit *count, const QString &after)
{
    auto *caption = new QLabel(before);
    caption->setBuddy(count);
    auto *line = new QHBoxLayout;
    line->setSpacing(6);
    line->addWidget(count);
    line->addWidget(new QLabel(after), 1);
    rows.addRow(caption, line);
}

} // namespace

ReceiptPage::ReceiptPage(tdm &dm, const PrinterSource &stationPrinters)
    : dm_(dm), panel_(new QWidget), templates_(new TemplatePanel(dm)),
      mode_(new ChoiceEdit(NumberedOptions({"不使用前台账单、寄存票据打印功能", "使用小票打印机打印前台账单、寄存票据",
                                            "使用普通票据打印机打印前台账单、寄存票据"}))),
      brand_(new ChoiceEdit(NumberedOptions(PrinterBrandList()))), size_(new ChoiceEdit(NumberedOptions(PrintSizes()))),
      details_(new ChoiceEdit(
          NumberedOptions({"1.按点菜时间先后打印", "2.按点菜时间分小类打印", "3.按点菜时间分大类打印",
                           "4.对同种菜品累计后打印", "5.对同种菜品累计后分小类打印", "6.对同种菜品累计后分大类打印",
                           "7.只打印菜品小类合计不打印明细", "8.只打印菜品大类合计不打印明细"}))),
      style_(new StyleCombo([&dm] { return ReceiptStyle::Names(dm.db); },
                            [this](const QString &style) { tfprint_style2(dm_, style, Look()).exec(); })),
      printer_(new PrinterChoice(stationPrinters)), emptyLines_(new NumberEdit), copies_(new NumberEdit)
{
    // The mode stays outside panel_, because panel_ is hidden for the other ways and the operator
    // must still be able to switch back.
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 0);
    page->setSpacing(14);
    auto *rows = new QFormLayout;
    rows->addRow(CaptionAbovePanel("打印方式设置：", mode_), mode_);
    page->addLayout(rows);
    auto *fields = new QWidget;
    auto *columns = new QHBoxLayout(fields);
    columns->setContentsMargins(0, 0, 0, 0);
    columns->setSpacing(14);
    columns->addLayout(MakePaper());
    columns->addLayout(MakeTexts(), 1);
    auto *halves = new QHBoxLayout(panel_);
    halves->setContentsMargins(0, 0, 0, 0);
    halves->setSpacing(14);
    halves->addWidget(fields, 3);
    // The view gets `fields` so that its button can hide them and take over their width. That is
    // why both columns sit in one widget of their own.
    halves->addWidget(preview_ = new ReceiptView(fields), 1);
    page->addWidget(panel_, 1);
    page->addWidget(templates_);
    page->addStretch();

    // Connected only now, since MakePaper and MakeTexts create the fields used below. Drawing
    // looks up the style in the database, which can fail, so errors are shown here instead of
    // leaving a signal handler.
    const auto showPreview = [this] { ShowErrorsOf([this] { ShowPreview(); }); };
    style_->onChanged = showPreview;
    connect(details_, &QComboBox::currentIndexChanged, this, showPreview);
    connect(showsReturns_, &QCheckBox::toggled, this, showPreview);
    connect(title_, &QLineEdit::textChanged, this, showPreview);
    for (QLineEdit *footer : footers_) connect(footer, &QLineEdit::textChanged, this, showPreview);
    // Only the visibility changes with the mode. The sample doesn't depend on it, so it isn't
    // redrawn.
    connect(mode_, &QComboBox::currentIndexChanged, this, [this] { ShowPanel(); });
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
    AddCount(*rows, "账单尾部打印", emptyLines_, "条空行");
    AddCount(*rows, "账单自动打印", copies_, "份");
    return rows;
}

// Creates the picture, title and footer fields and the ticks. It must run before the constructor
// connects their signals and before Look is called.
QLayout *ReceiptPage::MakeTexts()
{
    auto *rows = new QFormLayout;
    rows->setVerticalSpacing(10);
    auto *pictureLine = new QHBoxLayout;
    pictureLine->addWidget(picture_ = new QLineEdit);
    pictureLine->addWidget(PlainButton("…", [this] { ChoosePicture(); }));
    rows->addRow("单位标志图片：", pictureLine);
    // Qt makes a field the buddy of its caption only when the field is a widget. This row holds a
    // layout, so the label is looked up and tied to the text field by hand.
    static_cast<QLabel *>(rows->labelForField(pictureLine))->setBuddy(picture_);

    rows->addRow("账单小票标题：", title_ = new QLineEdit);
    rows->addRow("账单小票脚注1：", footers_[0] = new QLineEdit);
    rows->addRow("账单小票脚注2：", footers_[1] = new QLineEdit);
    rows->addRow("账单小票脚注3：", footers_[2] = new QLineEdit);

    // Puts setting and tick box into ticks_, which Load and Save walk through. A further yes-or-no
    // setting therefore needs just one more call here.
    const auto addTick = [&](const char *caption, const Setting<bool> &setting) {
        ticks_.push_back({setting, new TickEdit(caption, false)});
        rows->addRow(ticks_.back().field);
        return ticks_.back().field;
    };
    // Kept apart from the other ticks as well, because Look and the sample depend on it.
    showsReturns_ = addTick("账单明细中打印退菜菜品信息", PrinterIni::listsReturns);
    addTick("合并的账单按餐台分别显示明细", PrinterIni::listsByTable);
    addTick("结账时自动打开钱箱", PrinterIni::billOpensDrawer);
    addTick("使用自动切纸功能", PrinterIni::cutsPaper);
    return rows;
}

// Changes the field only after the picture has passed both checks; a cancelled dialog, a failed
// print test or an oversized picture leaves the former path in place.
void ReceiptPage::ChoosePicture()
{
    const QString file = ChooseFile("选择单位标志图片",
                                    "位图文件（*.bmp）(*.bmp *.BMP);;JPG文件（*.jpg）(*.jpg *.JPG)");
    if (file.isEmpty()) return;
    TPosPrintBmp(file).GetPrintData(); // throws when it can't be printed
    const QSize size = QImageReader(file).size();
    constexpr int longestSide = 500; // pixels
    // Each side is limited on its own. The largest picture that passes is 500 by 500, which makes
    // the 250,000 pixels of the message; one of 501 by 100 is turned away.
    if (size.width() > longestSide || size.height() > longestSide)
        return ShowMessageBox("标志图片规格超出限制。<br>总像素(宽度像素数*高度像素数），不能超过25万！");
    picture_->setText(file);
}

// The option's value is the number of the enum, so the order of the captions in the constructor
// must match ReceiptWay. With nothing chosen the empty text converts to 0.
ReceiptWay ReceiptPage::Way() const { return ReceiptWay(mode_->Value().toInt()); }

// Shared by the sample, the style window and Save, so all three work with the same unsaved texts.
ReceiptLook ReceiptPage::Look() const
{
    return {.texts = {title_->text(), {footers_[0]->text(), footers_[1]->text(), footers_[2]->text()}},
            .details = {.layout = details_->Value().toInt(), .foodback = showsReturns_->Value()}};
}

void ReceiptPage::ShowPanel()
{
    // The two conditions exclude each other, and both parts are hidden when nothing is to be
    // printed.
    panel_->setVisible(Way() == ReceiptWay::Text);
    templates_->setVisible(Way() == ReceiptWay::Template);
}

void ReceiptPage::ShowPreview()
{
    // Setting the fields during the first Load sends change signals. Without sample lines those
    // return here, and Load draws once when all fields are filled.
    if (samples_.empty()) return;
    const auto style = ReceiptStyle::Find(dm_.db, style_->Value());
    // A style that can't be found clears the sample, so that no lines of the former style remain.
    preview_->ShowLines(style ? ReceiptPreview(*style, Look(), samples_, PreviewRules::Whole) : QStringList());
}

void ReceiptPage::Load()
{
    const Settings &file = dm_.printer;
    // Choice fields are set by the text of their number, so enum and integer settings both pass
    // through int; a value of 2 selects the option "2".
    const auto number = [&](const auto &setting) { return QString::number(int(setting.In(file))); };
    mode_->SetValue(number(PrinterIni::receiptWay));
    style_->SetValue(PrinterIni::receiptStyle.In(file));
    printer_->SetValue(PrinterIni::receiptPrinter.In(file));
    brand_->SetValue(number(PrinterIni::receiptPrinterBrand));
    details_->SetValue(number(PrinterIni::detailKind));
    size_->SetValue(number(PrinterIni::titleSize));
    emptyLines_->setText(number(PrinterIni::emptyLines.WhileMissing(3)));
    copies_->setText(number(PrinterIni::billCopies));
    picture_->setText(PrinterIni::logo.In(file));
    const ReceiptTexts texts = ReceiptTexts::Read(file);
    title_->setText(texts.title);
    for (size_t i = 0; i < footers_.size(); ++i) footers_[i]->setText(texts.footers[i]);
    for (const Tick &tick : ticks_) tick.field->setChecked(tick.setting.In(file));
    templates_->Load();
    samples_ = SampleReceiptLines(dm_.db);
    // Called explicitly because the mode's signal comes only when its index changes. If the stored
    // way is the one already selected, nothing else would set the visibility.
    ShowPanel();
    ShowPreview();
}

// Reports the first obstacle only. Style and printer matter just for the receipt printer, while
// the numbers and the picture are checked for every way, because Save writes them in any case.
std::optional<Refusal> ReceiptPage::WhyNot() const
{
    const bool prints = Way() == ReceiptWay::Text;
    if (prints && !style_->HasChoice()) return Refusal{"请选择前台账单、寄存票据打印时要用的小票格式！", style_};
    if (prints && !printer_->HasChoice())
        return printer_->Missing("请选择前台账单、寄存票据打印时要用的小票打印机！", mode_);
    if (!HoldsNumber(emptyLines_, mostRepeats)) return Refusal{"账单尾部打印空行数量设置不正确，请检查！", emptyLines_};
    if (!HoldsNumber(copies_, mostRepeats)) return Refusal{"账单自动打印数量设置不正确，请检查！", copies_};
    // Zero lies within the 0 to 99 that HoldsNumber accepts, so it needs this check of its own. It
    // is refused only while the receipt printer is in use; otherwise 0 may be stored.
    if (prints && emptyLines_->Value() == 0) return Refusal{"账单尾部打印空行数量只能是大于零的整数！", emptyLines_};
    if (prints && copies_->Value() == 0) return Refusal{"账单自动打印数量只能是大于零的整数！", copies_};
    const QString picture = picture_->text().trimmed();
    // An empty path is allowed and means no picture.
    if (!picture.isEmpty() && !QFileInfo::exists(picture))
        return Refusal{"指定的单位标志图片文件不存在。请确认！", picture_};
    return {};
}

// LoadAgain also runs this, through form_.Remember, right after Load. It must therefore do nothing
// but write what the fields show, with no messages or other effects.
void ReceiptPage::Save()
{
    Settings &file = dm_.printer;
    // A list without a choice has an empty value, which would convert to 0. Skipping it leaves the
    // stored number alone.
    const auto write = [&](const Setting<int> &setting, const ChoiceEdit *field) {
        if (!field->Value().isEmpty()) setting.Store(file, field->Value().toInt());
    };
    if (!mode_->Value().isEmpty()) PrinterIni::receiptWay.Store(file, Way());
    SettingsForm::WriteAsOne([&] {
        PrinterIni::receiptPrinter.Store(file, printer_->Value());
        write(PrinterIni::receiptPrinterBrand, brand_);
    });
    write(PrinterIni::detailKind, details_);
    write(PrinterIni::titleSize, size_);
    PrinterIni::receiptStyle.Store(file, style_->Value());
    PrinterIni::emptyLines.Store(file, emptyLines_->Value());
    PrinterIni::billCopies.Store(file, copies_->Value());
    PrinterIni::logo.Store(file, picture_->text());
    // Writes title and footers together, the counterpart of ReceiptTexts::Read in Load.
    Look().texts.Write(file);
    templates_->Save();
    for (const Tick &tick : ticks_) tick.setting.Store(file, tick.field->Value());
}
