#include "ui/forms/choice_dialog.h"

#include <QBoxLayout>

namespace {

constexpr int gap = 14;

} // namespace

ChoiceDialog::ChoiceDialog(const QString &title, QWidget *parent)
    : TFbaseform(title, parent), page_(new QVBoxLayout(this)), bar_(new QHBoxLayout)
{
    page_->setContentsMargins(24, 18, 24, 20);
    page_->setSpacing(gap);
    bar_->setSpacing(gap);
}

QPushButton *ChoiceDialog::AddLastButtons(std::function<void()> confirm)
{
    page_->addLayout(bar_);
    bar_->addStretch();
    QPushButton *main = AddMainButton(bar_, "确定(F5)", std::move(confirm));
    AddCancelButton(bar_);
    return main;
}
