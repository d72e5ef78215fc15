#include "chipwriter/card_page.h"

CardPage::CardPage(const QString &title, const CardDesk &desk)
    : TFbaseform(title), desk_(desk), content_(new QVBoxLayout), bar_(new QHBoxLayout)
{
    setWindowFlags(Qt::Widget);
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 14, 0, 0);
    page->setSpacing(14);
    content_->setSpacing(14);
    bar_->setSpacing(8);
    page->addLayout(content_, 1);
    page->addLayout(bar_);
}

void CardPage::WalkThrough(const std::vector<std::pair<const char *, QWidget *>> &fields)
{
    QWidget *before = nullptr;
    for (const auto &[name, field] : fields) {
        field->setObjectName(name);
        WalkWithKeys(field);
        if (before) setTabOrder(before, field);
        before = field;
    }
}
