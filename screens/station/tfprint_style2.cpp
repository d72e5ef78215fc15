#include "screens/station/tfprint_style2.h"

#include "rules/receipts/template_lines.h"
#include "screens/station/receipt_view.h"
#include "screens/station/settings_fields.h"
#include "screens/station/tfprint_newname.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/option_lists.h"

#include <QGroupBox>
#include <QScopedValueRollback>

namespace {

constexpr int mostDigits = 3;

QString CaptionOf(ReceiptStyle::Item item)
{
    switch (item) {
    case ReceiptStyle::Rate: return "折    扣";
    case ReceiptStyle::DiscountedAmount: return "惠后合计";
    case ReceiptStyle::Saving: return "优惠合计";
    default: return ReceiptStyle::Keys()[item];
    }
}

} // namespace

tfprint_style2::tfprint_style2(tdm &dm, const QString &style, ReceiptLook look)
    : TFbaseform("结账单小票格式设置"), dm_(dm), styles_(dm.db), look_(std::move(look)), samples_(SampleReceiptLines(dm.db)),
      names_(new ChoiceEdit(NamedOptions(ReceiptStyle::Names(dm.db)), style))
{
    if (names_->currentIndex() < 0) names_->setCurrentIndex(0);
    QWidget *fields = MakeFields();
    auto *columns = new QHBoxLayout;
    columns->setSpacing(14);
    columns->addWidget(fields);
    columns->addWidget(preview_ = new ReceiptView(fields), 1);

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    AddButton(bar, "删除(Del)", [this] { Remove(); });
    OnKey(this, Qt::Key_Delete, [this] { Remove(); });
    AddButton(bar, "另存为(F4)", [this] { SaveAs(); });
    bar->addStretch();
    AddMainButton(bar, "保存(F5)", [this] { Save(); });
    AddCancelButton(bar, "退出(Esc)");

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    page->addLayout(columns, 1);
    page->addLayout(bar);
    resize(1000, 640);
    names_->setFocus();
    connect(names_, &QComboBox::currentIndexChanged, this, [this] { ShowErrorsOf([this] { LoadStyle(); }); });
    LoadStyle();
}

QWidget *tfprint_style2::MakeFields()
{
    auto *top = new QGridLayout;
    QHBoxLayout *line = AddRow(top, "选择小票格式：", names_);
    line->addSpacing(14);
    line->addWidget(new QLabel("小票每一行的最大长度为"));
    line->addWidget(width_ = MakeNumber("xpys2_kd"));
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
    const bool hasLines = first != ReceiptStyle::Dish;
    for (int item = first; item <= last; ++item) {
        const QString name = CaptionOf(ReceiptStyle::Item(item));
        const int row = item - first + 1;
        int column = 0;
        const auto addNumber = [&](const QString &heading) {
            NumberEdit *field = MakeNumber(name + heading);
            grid->addWidget(field, row, ++column);
            if (item == first) grid->addWidget(Remark(heading), 0, column);
            return field;
        };
        Cell &cell = cells_[size_t(item)];
        cell = {new TickEdit(name, false), addNumber("内容长度"), hasLines ? addNumber("所在行") : nullptr, addNumber("显示顺序")};
        grid->addWidget(cell.shown, row, 0);
        connect(cell.shown, &QCheckBox::toggled, this, [this] { ShowChange(); });
    }
    return group;
}

NumberEdit *tfprint_style2::MakeNumber(const QString &name)
{
    NumberEdit *field = NarrowNumberEdit(name);
    field->setMaxLength(mostDigits);
    connect(field, &QLineEdit::textChanged, this, [this] { ShowChange(); });
    return field;
}

void tfprint_style2::LoadStyle()
{
    if (const auto style = ReceiptStyle::Find(dm_.db, names_->Value())) {
        const QScopedValueRollback quiet(loading_, true);
        width_->setText(QString::number(style->xpys2_kd));
        for (size_t item = 0; item < cells_.size(); ++item) {
            const ReceiptStyle::Cell &stored = style->items[item];
            cells_[item].shown->setChecked(stored.shown);
            cells_[item].width->setText(QString::number(stored.width));
            cells_[item].place->setText(QString::number(stored.place));
            if (cells_[item].line) cells_[item].line->setText(QString::number(stored.line));
        }
    }
    ShowChange();
}

void tfprint_style2::ShowChange()
{
    if (loading_ || !WhyNot().isEmpty()) return;
    const ReceiptStyle style = OnScreen();
    preview_->ShowLines(ReceiptPreview(style, look_, samples_, PreviewRules::Cut));
    ShowErrorsOf([&] { styles_.KeepWorkingCopy(dm_.login.OperatorName, names_->Value(), style); });
}

QString tfprint_style2::WhyNot() const
{
    if (!HoldsNumber(width_)) return "小票每一行的最大长度设置不正确，请检查！";
    for (const Cell &cell : cells_)
        for (const NumberEdit *field : {cell.width, cell.line, cell.place})
            if (field && !HoldsNumber(field)) return field->objectName() + "设置不正确，请检查！";
    return {};
}

ReceiptStyle tfprint_style2::OnScreen() const
{
    ReceiptStyle style{.xpys2_kd = width_->Value()};
    for (size_t item = 0; const Cell &cell : cells_)
        style.items[item++] = {cell.shown->Value(), cell.width->Value(), cell.line ? cell.line->Value() : 0, cell.place->Value()};
    return style;
}

ReceiptStyle tfprint_style2::Checked() const
{
    if (const QString why = WhyNot(); !why.isEmpty()) throw Error(why);
    return OnScreen();
}

void tfprint_style2::Save()
{
    styles_.Save(names_->Value(), Checked());
    ShowMessageBox("小票样式保存成功！");
}

void tfprint_style2::SaveAs()
{
    const ReceiptStyle style = Checked();
    const auto name = tfprint_newname([&](const QString &typed) { styles_.SaveAs(typed, style); }).Run();
    if (!name) return;
    names_->addItem(*name, *name);
    ShowMessageBox("当前小票样式已经成功保存为新的样式！");
}

void tfprint_style2::Remove()
{
    if (styles_.IsBuiltIn(names_->Value())) {
        ShowMessageBox("该小票打印格式是系统内置的格式。允许修改设置，但不允许删除！");
    } else if (ShowConfirmBox("确定要删除当前的小票打印格式吗？") == BoxAnswer::Confirmed) {
        styles_.Remove(names_->Value());
        names_->removeItem(names_->currentIndex());
        names_->setCurrentIndex(0);
        ShowMessageBox("小票样式删除成功！");
    }
    LoadStyle();
}
