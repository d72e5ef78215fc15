#include "screens/front/clearing/clearing_choices.h"

#include "ui/forms/date_time_edit.h"
#include "ui/forms/entry_fields.h"

#include <QGridLayout>
#include <QProgressBar>

namespace {

constexpr int rowHeight = 32;

bool Covers(Clearing wide, Clearing other)
{
    if (wide == Clearing::Bookings) return other == Clearing::BookingsInRange;
    if (wide == Clearing::Handovers) return other == Clearing::HandoversInRange;
    return (wide == Clearing::Everything || wide == Clearing::AllButPeople) && other != wide;
}

} // namespace

ClearingChoices::ClearingChoices(Place place) : place_(place)
{
    auto *rows = new QGridLayout(this);
    rows->setContentsMargins(0, 0, 0, 0);
    rows->setHorizontalSpacing(14);
    rows->setVerticalSpacing(2);
    rows->setColumnStretch(1, 1);
    for (int row = 0; row <= int(Clearing::Log); ++row) {
        const auto what = Clearing(row);
        if (what == Clearing::OneBill && place == Place::Wizard) continue;
        auto *box = boxes_[what] = new QCheckBox(CaptionOf(what));
        box->setObjectName("cxCheckBox" + QString::number(row + 1));
        rows->setRowMinimumHeight(row, rowHeight);
        QWidget *input = MakeInput(what);
        rows->addWidget(box, row, 0, 1, input ? 1 : 2);
        if (place == Place::CleanUp) connect(box, &QCheckBox::clicked, this, [this] { ExcludeCovered(); });
        if (!input) continue;
        rows->addWidget(input, row, 1);
        input->setEnabled(false);
        connect(box, &QCheckBox::toggled, input, [this, input](bool isTicked) {
            input->setEnabled(isTicked);
            if (isTicked && input == bill_) bill_->setFocus();
        });
    }
    rows->addWidget(progress_ = new QProgressBar, rows->rowCount(), 0, 1, 2);
    progress_->setFormat("正在清除账单：%v / %m");
    progress_->hide();
}

QWidget *ClearingChoices::MakeInput(Clearing what)
{
    switch (what) {
    case Clearing::BillsInRange: return MakeRange(what, "营业时间段：");
    case Clearing::BookingsInRange: return MakeRange(what, "预订时间段：");
    case Clearing::HandoversInRange: return MakeRange(what, "交班时间段：");
    case Clearing::OneBill:
        bill_ = new CodeEdit;
        bill_->setObjectName("bill");
        bill_->setToolTip("此处填写要清除的账单的编号。");
        return bill_;
    default: return nullptr;
    }
}

QWidget *ClearingChoices::MakeRange(Clearing what, const QString &caption)
{
    const Range range = ranges_[what] = {new DateTimeEdit, new DateTimeEdit};
    auto *label = new QLabel(caption);
    label->setBuddy(range.from);
    auto *panel = new QWidget;
    auto *line = new QHBoxLayout(panel);
    line->setContentsMargins(0, 0, 0, 0);
    for (QWidget *part : std::initializer_list<QWidget *>{label, range.from, new QLabel("至"), range.to})
        line->addWidget(part);
    line->addStretch();
    return panel;
}

void ClearingChoices::ExcludeCovered()
{
    const auto isCovered = [this](Clearing what) {
        return std::ranges::any_of(
            boxes_, [what](const auto &wide) { return wide.second->isChecked() && Covers(wide.first, what); });
    };
    for (const auto &[what, box] : boxes_) {
        if (isCovered(what)) box->setChecked(false);
        box->setDisabled(isCovered(what));
    }
}

ClearingChoice ClearingChoices::Value() const
{
    const auto range = [this](Clearing what) {
        return ClearingChoice::Range{ranges_.at(what).from->Value(), ranges_.at(what).to->Value()};
    };
    ClearingChoice choice{.ticked = {},
                          .bills = range(Clearing::BillsInRange),
                          .bookings = range(Clearing::BookingsInRange),
                          .handovers = range(Clearing::HandoversInRange),
                          .bill = bill_ ? bill_->Value() : QString(),
                          .dropsRightsStrings = place_ == Place::Wizard};
    for (const auto &[what, box] : boxes_)
        if (box->isChecked()) choice.ticked.insert(what);
    return choice;
}

DataClearing::Outcome ClearingChoices::Clear()
{
    DataClearing clearing(DM());
    clearing.onBillDeleted = [this](int deleted, int all) {
        progress_->setRange(0, all);
        progress_->setValue(deleted);
        progress_->show();
        QApplication::processEvents(QEventLoop::ExcludeUserInputEvents);
    };
    const auto outcome = clearing.Run(Value());
    progress_->hide();
    if (outcome == DataClearing::Outcome::NoBillNamed) bill_->setFocus(Qt::TabFocusReason);
    return outcome;
}
