/*
 * Edits a bill receipt style, with a preview drawn from sample lines. MakeFields lays the items
 * out in three groups and puts their fields into cells_, indexed by the item's enum value.
 * FillFields goes from the stored style to the fields and OnScreen goes back. A preview also hands
 * the current style to KeepWorkingCopy under the operator's name.
 */
#include "screens/station/tfprint_style2.h"

#include "rules/receipts/template_lines.h"
#include "screens/station/receipt_view.h"
#include "screens/station/settings_fields.h"
#include "ui/forms/commands.h"

#include <QGroupBox>

namespace {

QString CaptionOf(ReceiptStyle::Item item)
{
    switch (item) {
    case ReceiptStyle::Rate: return "折    扣";
    case ReceiptStyle::DiscountedAmount: return "惠后合计";
    case ReceiptStyle::Saving: return "优惠合计";
    // The remaining items show their key as the caption, so the keys are visible to the operator.
    default: return ReceiptStyle::Keys()[item];
    }
}

} // namespace

tfprint_style2::tfprint_style2(tdm &dm, const QString &style, ReceiptLook look)
    : StyleEditor("结账单小票格式设置", ReceiptStyle::Names(dm.db), style), dm_(dm), styles_(dm.db),
      look_(std::move(look)), samples_(SampleReceiptLines(dm.db)),
      width_(MakeNumber("xpys2_kd", "小票每一行的最大长度"))
{
    // Made before the view, which takes this widget, and before ShowStyle, which needs cells_
    // filled.
    QWidget *fields = MakeFields();
    auto *columns = new QHBoxLayout;
    columns->setSpacing(14);
    columns->addWidget(fields);
    columns->addWidget(preview_ = new ReceiptView(fields), 1);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    page->addLayout(columns, 1);
    AddBar(page, AfterSaving::Stay);
    resize(1000, 640);
    names_->setFocus();
    ShowStyle();
}

QWidget *tfprint_style2::MakeFields()
{
    auto *top = new QGridLayout;
    QHBoxLayout *line = AddRow(top, "选择小票格式：", names_);
    line->addSpacing(14);
    line->addWidget(new QLabel("小票每一行的最大长度为"));
    line->addWidget(width_);
    line->addWidget(new QLabel("个字符"));

    auto *fields = new QWidget;
    auto *groups = new QGridLayout(fields);
    groups->setContentsMargins(0, 0, 0, 0);
    groups->addLayout(top, 0, 0, 1, 2);
    groups->addWidget(MakeGroup("表头", ReceiptStyle::Label, ReceiptStyle::Cashier), 1, 0);
    groups->addWidget(MakeGroup("明细", ReceiptStyle::Dish, ReceiptStyle::Saving), 1, 1);
    groups->addWidget(MakeGroup("表尾", ReceiptStyle::Signature, ReceiptStyle::Signature), 2, 0);
    return fields;
}

QWidget *tfprint_style2::MakeGroup(const QString &caption, ReceiptStyle::Item first, ReceiptStyle::Item last)
{
    auto *group = new QGroupBox(caption);
    auto *grid = new QGridLayout(group);
    grid->setVerticalSpacing(3);
    // The detail group has no line number: its cells keep a null pointer there, which FillFields
    // skips and OnScreen turns into 0.
    const bool hasLines = first != ReceiptStyle::Dish;
    // Relies on the enum values from first to last being consecutive and belonging to this group.
    for (int item = first; item <= last; ++item) {
        const QString name = CaptionOf(ReceiptStyle::Item(item));
        // Row 0 is left for the headings, which the first item adds, so that item itself stands in
        // row 1.
        const int row = item - first + 1;
        int column = 0;
        const auto addNumber = [&](const QString &heading) {
            NumberEdit *field = MakeNumber(name + heading, name + heading);
            grid->addWidget(field, row, ++column);
            if (item == first) grid->addWidget(Remark(heading), 0, column);
            return field;
        };
        Cell &cell = cells_[size_t(item)];
        // A braced list is evaluated from left to right, and the column counter depends on it:
        // length, line and order get columns 1, 2 and 3, or length and order get 1 and 2 in the
        // detail group.
        cell = {MakeTick(name), addNumber("内容长度"), hasLines ? addNumber("所在行") : nullptr, addNumber("显示顺序")};
        grid->addWidget(cell.shown, row, 0);
    }
    return group;
}

void tfprint_style2::FillFields()
{
    const auto style = ReceiptStyle::Find(dm_.db, Name());
    // A style that isn't found leaves the fields and shown_ as they were.
    if (!style) return;
    shown_ = *style;
    width_->SetValue(style->width);
    for (size_t item = 0; item < cells_.size(); ++item) {
        const ReceiptStyle::Cell &stored = style->items[item];
        cells_[item].shown->setChecked(stored.shown);
        cells_[item].width->SetValue(stored.width);
        cells_[item].place->SetValue(stored.place);
        if (cells_[item].line) cells_[item].line->SetValue(stored.line);
    }
}

void tfprint_style2::ShowPreview()
{
    const ReceiptStyle style = OnScreen();
    preview_->ShowLines(ReceiptPreview(style, look_, samples_, PreviewRules::Cut));
    // Runs with each preview, including the one made by just showing a style. Errors are shown
    // here, so a failed copy doesn't break off the caller.
    ShowErrorsOf([&] { styles_.KeepWorkingCopy(dm_.login.OperatorName, Name(), style); });
}

ReceiptStyle tfprint_style2::OnScreen() const
{
    ReceiptStyle style{.width = width_->Value()};
    // Position in cells_ and in style.items is the same item, so one counter serves both.
    for (size_t item = 0; const Cell &cell : cells_)
        style.items[item++] = {cell.shown->Value(), cell.width->Value(), cell.line ? cell.line->Value() : 0,
                               cell.place->Value()};
    return style;
}
