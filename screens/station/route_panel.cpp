/*
 * Edits one TicketRoute: SetRoute spreads it over the fields and Route collects it again. The type
 * of printing decides the printer's caption and whether there is a button for the list of network
 * printers. Checks are separate methods returning a refusal with the field to correct, or nothing,
 * so the owner picks which apply and in what order.
 */
#include "screens/station/route_panel.h"

#include "screens/station/printer_choice.h"
#include "screens/station/settings_fields.h"
#include "screens/station/style_combo.h"
#include "ui/forms/commands.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/plain_button.h"

#include <QFormLayout>
#include <QPushButton>

namespace {

QHBoxLayout *Line(std::initializer_list<QWidget *> widgets)
{
    auto *line = new QHBoxLayout;
    line->setSpacing(6);
    // The stretch after the widgets takes up spare width, so they stay together on the left.
    for (QWidget *widget : widgets) line->addWidget(widget);
    line->addStretch();
    return line;
}

} // namespace

// Both printer lists copy the same source, so the print service isn't asked once for each. The
// backup list also gets an entry for none.
RoutePanel::RoutePanel(Database &db, TicketKind kind, PrintType type, const PrinterSource &printers)
    : style_(new StyleCombo(db, kind)), printer_(new PrinterChoice(printers)),
      backup_(new PrinterChoice(printers, "无")), brand_(new ChoiceEdit(NumberedOptions(PrinterBrandList()))),
      backupBrand_(new ChoiceEdit(NumberedOptions(PrinterBrandList()))), emptyLines_(NarrowNumberEdit("blanknum")),
      barcode_(new TickEdit("在小票上打印菜品条形码", false)), cut_(new TickEdit("使用自动切纸功能", false))
{
    const bool network = type == PrintType::Network;
    auto *rows = new QFormLayout(this);
    rows->setContentsMargins(0, 0, 0, 0);
    rows->setHorizontalSpacing(14);
    rows->setVerticalSpacing(10);
    rows->addRow("选择小票格式：", style_);
    rows->addRow(network ? "选择网络打印机：" : "选择小票打印机：", printer_);
    rows->addRow("小票打印机品牌：", brand_);
    rows->addRow("选择备份打印机：", backup_);
    rows->addRow("备份打印机品牌：", backupBrand_);
    backup_->setToolTip("此处指定的打印机会和上面选择的“小票打印机”打印出一样的票据");
    // AddForm appends its row at once, so the order of these calls is the order on the panel.
    whole_ = AddForm(rows, kind == TicketKind::Kitchen ? "打印到后厨整单。连续打印" : "打印到划菜整单。连续打印",
                     "onebill");
    single_ = AddForm(rows, "打印到一菜一单。连续打印", "multibill");
    rows->addRow(Line({new QLabel("小票打印完后，尾部打印空行"), emptyLines_, new QLabel("行")}));
    rows->addRow(barcode_);
    rows->addRow(cut_);
    // The rest is only for network printers.
    if (!network) return;
    QPushButton *list = PlainButton("设置网络打印机", [this] {
        if (onListPrinters) onListPrinters();
        // The callback may have changed the list of printers, so both fields ask again. Their
        // present choices survive this.
        for (PrinterChoice *printers : {printer_, backup_}) printers->AskAgain();
    });
    rows->addRow(Line({list}));
}

// Derives the object names from `name`: "onebill" gives "onebillnum" for the copies and
// "onebillfontstyle" for the size. Changing the prefix changes both.
RoutePanel::Form RoutePanel::AddForm(QFormLayout *rows, const QString &caption, const QString &name)
{
    const Form form{new TickEdit(caption, false), NarrowNumberEdit(name + "num"),
                    new ChoiceEdit(NumberedOptions(PrintSizes()))};
    form.size->setObjectName(name + "fontstyle");
    rows->addRow(Line({form.on, form.copies, new QLabel("份，字体"), form.size}));
    return form;
}

void RoutePanel::Form::Set(const TicketRoute::Form &form) const
{
    // Const, since it alters the widgets and not the pointers to them.
    on->setChecked(form.on);
    copies->setText(QString::number(form.copies));
    size->SetValue(QString::number(form.size));
}

TicketRoute::Form RoutePanel::Form::Value() const { return {on->Value(), copies->Value(), size->Value().toInt()}; }

// Choices are set by the text of their number. A printer missing from the list is added by
// PrinterChoice, so loading a route doesn't lose its name.
void RoutePanel::SetRoute(const TicketRoute &route)
{
    style_->SetValue(route.style);
    printer_->SetValue(route.printer.name);
    brand_->SetValue(QString::number(route.printer.brand));
    backup_->SetValue(route.backup.name);
    backupBrand_->SetValue(QString::number(route.backup.brand));
    whole_.Set(route.whole);
    single_.Set(route.single);
    emptyLines_->setText(QString::number(route.emptyLines));
    barcode_->setChecked(route.barcode);
    cut_->setChecked(route.cut);
}

// Reads the fields without judging them, so the checks below belong before any use of the result.
// After ClearBrand, for instance, the brand is -1 until somebody chooses one.
TicketRoute RoutePanel::Route() const
{
    return {
        .style = style_->Value(),
        .printer = {printer_->Value(), {}, brand_->currentIndex()},
        .backup = {backup_->Value(), {}, backupBrand_->Value().toInt()},
        .whole = whole_.Value(),
        .single = single_.Value(),
        .emptyLines = emptyLines_->Value(),
        .barcode = barcode_->Value(),
        .cut = cut_->Value(),
    };
}

// Index -1 is Qt's state for no selection, and exactly what MissingBrand looks for.
void RoutePanel::ClearBrand() { brand_->setCurrentIndex(-1); }

std::optional<Refusal> RoutePanel::MissingStyle(const QString &text) const
{
    return style_->HasChoice() ? std::nullopt : std::optional(Refusal{text, style_});
}

// Missing asks the source again before it words the refusal, so this can refill the list despite
// being const.
std::optional<Refusal> RoutePanel::MissingPrinter(const QString &text, ChoiceEdit *ways) const
{
    return printer_->HasChoice() ? std::nullopt : std::optional(printer_->Missing(text, ways));
}

std::optional<Refusal> RoutePanel::MissingBrand(const QString &text) const
{
    return brand_->currentIndex() >= 0 ? std::nullopt : std::optional(Refusal{text, brand_});
}

std::optional<Refusal> RoutePanel::BadNumber() const
{
    // Checks the copies of both forms even when a form isn't ticked, since Route returns them all
    // the same. Accepted are whole numbers from 0 to 99; the first bad field is reported.
    for (const auto &[field, what] : {std::pair{whole_.copies, "连续打印份数"},
                                      {single_.copies, "连续打印份数"},
                                      {emptyLines_, "尾部打印空行数量"}})
        if (!HoldsNumber(field, mostRepeats)) return Refusal{QString(what) + "设置不正确，请检查！", field};
    return {};
}

// Finds settings that are valid numbers but yield no ticket. Whole tickets ticked with 0 copies
// are refused even if single ones have 2, while 0 copies in an unticked form do no harm. With
// neither form ticked, the refusal points at the first tick.
std::optional<Refusal> RoutePanel::PrintsNothing(const QString &wayOut) const
{
    for (const Form &form : {whole_, single_})
        if (form.on->Value() && form.copies->Value() == 0)
            return Refusal{"连续打印0份，就不会出单。请填写大于零的份数！<br>" + wayOut, form.copies};
    if (!whole_.on->Value() && !single_.on->Value())
        return Refusal{"整单和一菜一单都没有勾选，就不会出单。请至少勾选一种！<br>" + wayOut, whole_.on};
    return {};
}
