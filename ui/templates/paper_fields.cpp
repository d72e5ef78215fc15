/*
 * Lets the user set a template's paper and margins in millimetres. The number fields hold the real
 * values, and Value builds a Paper from them alone. The choice box follows them: an edited number
 * runs ShowKind, which names the matching usual paper, and then the caller's callback. A choice in
 * the box goes the other way through TakeKind, which writes width and height into the fields and
 * so runs the same path.
 */
#include "ui/templates/paper_fields.h"

#include "ui/forms/entry_fields.h"

#include <QDoubleSpinBox>
#include <QGridLayout>

namespace {

struct UsualPaper {
    const char *name;
    QSizeF size;
};
constexpr UsualPaper usualPapers[] = {
    {"A4", {210, 297}},      {"A5", {148, 210}},      {"21X9.5厘米票据", {210, 95}},
    {"80毫米小票", {80, 0}}, {"76毫米小票", {76, 0}}, {"58毫米小票", {58, 0}},
};
const QString anySize = "自定义";

std::vector<Option> Kinds()
{
    std::vector<Option> kinds;
    for (const UsualPaper &paper : usualPapers) kinds.push_back({paper.name, paper.name});
    kinds.push_back({anySize, anySize});
    return kinds;
}

} // namespace

PaperFields::PaperFields(const Paper &paper, std::function<void()> changed)
    : QGroupBox("纸张（毫米）"), kind_(new ChoiceEdit(Kinds()))
{
    auto *rows = new QGridLayout(this);
    const auto addCaption = [&](const QString &text, QWidget *field, int row, int column) {
        auto *caption = new QLabel(text);
        caption->setBuddy(field);
        rows->addWidget(caption, row, column);
    };
    const auto addLength = [&](const QString &caption, double value, int row, int column) {
        auto *field = new QDoubleSpinBox;
        field->setButtonSymbols(QAbstractSpinBox::NoButtons);
        field->setDecimals(1);
        field->setRange(0, 1000);
        field->setValue(value);
        // Connected after setValue, so nothing fires while the fields are being built: ShowKind
        // reads all of them through Value, and the later ones do not exist yet.
        connect(field, &QDoubleSpinBox::valueChanged, this, [this, changed] {
            ShowKind();
            changed();
        });
        addCaption(caption, field, row, column);
        rows->addWidget(field, row, column + 1);
        return field;
    };
    addCaption("纸张：", kind_, 0, 0);
    rows->addWidget(kind_, 0, 1, 1, 3);
    width_ = addLength("宽度：", paper.size.width(), 1, 0);
    height_ = addLength("高度：", paper.size.height(), 1, 2);
    // The special text stands at the field's minimum, so a height of 0 reads as a roll.
    height_->setSpecialValueText("卷纸");
    left_ = addLength("左边距：", paper.margins.left(), 2, 0);
    right_ = addLength("右边距：", paper.margins.right(), 2, 2);
    top_ = addLength("上边距：", paper.margins.top(), 3, 0);
    bottom_ = addLength("下边距：", paper.margins.bottom(), 3, 2);
    ShowKind();
    connect(kind_, &QComboBox::currentIndexChanged, this, [this] { TakeKind(); });
}

Paper PaperFields::Value() const
{
    return {{width_->value(), height_->value()}, {left_->value(), top_->value(), right_->value(), bottom_->value()}};
}

void PaperFields::ShowKind()
{
    // Without the blocker, showing a kind would run TakeKind and write into the fields that are
    // just being edited.
    const QSignalBlocker quiet(kind_);
    kind_->SetValue(anySize);
    for (const UsualPaper &paper : usualPapers)
        if (paper.size == Value().size) kind_->SetValue(paper.name);
}

void PaperFields::TakeKind()
{
    // Copied first, because the box changes on the way: from A4 to A5 the width 148 meets the
    // height 297, ShowKind shows the free size, and only the height 210 makes it A5. The free size
    // matches no name and leaves the numbers alone.
    const QString chosen = kind_->Value();
    for (const UsualPaper &paper : usualPapers) {
        if (chosen != paper.name) continue;
        width_->setValue(paper.size.width());
        height_->setValue(paper.size.height());
    }
}
