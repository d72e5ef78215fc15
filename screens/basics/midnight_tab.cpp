#include "screens/basics/midnight_tab.h"

#include "core/rights.h"
#include "rules/catalogue/midnight_period.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"

#include <QHBoxLayout>
#include <QPushButton>

MidnightTab::MidnightTab(Database &db) : db_(db), start_(new TimeEdit("")), end_(new TimeEdit(""))
{
    auto *caption = new QLabel("午夜房时段：");
    caption->setBuddy(start_);
    auto *until = new QLabel("至");
    until->setBuddy(end_);
    auto *save = new QPushButton("保存");
    save->setAutoDefault(false);
    OnClick(save, [this] { Save(); });

    auto *line = new QHBoxLayout;
    for (QWidget *part : std::initializer_list<QWidget *>{caption, start_, until, end_, save}) line->addWidget(part);
    line->addStretch();
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 14, 0, 0);
    page->addLayout(line);
    page->addStretch();
    setFocusProxy(start_);
}

void MidnightTab::Load()
{
    const MidnightPeriod period = MidnightPeriod::Load(db_);
    start_->setTime(QTime::fromString(period.start, "HH:mm"));
    end_->setTime(QTime::fromString(period.end, "HH:mm"));
}

void MidnightTab::Save()
{
    if (!CheckRight({Module::Management, 8, "计时计费方案设置"})) return;
    MidnightPeriod{start_->Value(), end_->Value()}.Save(db_);
    ShowMessageBox("保存成功！");
}
