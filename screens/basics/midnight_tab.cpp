/*
 * Shows the start and end of the midnight period and stores them. Load has to come before Save,
 * since it fills both fields and shown_, the state against which Save describes the changes for
 * the log.
 */
#include "screens/basics/midnight_tab.h"

#include "core/rights.h"
#include "core/setting_log.h"
#include "rules/catalogue/midnight_period.h"
#include "screens/setup_rights.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/plain_button.h"

#include <QHBoxLayout>
#include <QPushButton>

MidnightTab::MidnightTab(Database &db) : db_(db), start_(new TimeEdit("")), end_(new TimeEdit(""))
{
    auto *line = new QHBoxLayout;
    AddCaptioned(line, "午夜房时段：", start_);
    AddCaptioned(line, "至", end_);
    line->addWidget(PlainButton("保存", [this] { Save(); }));
    line->addStretch();
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(0, 14, 0, 0);
    page->addLayout(line);
    page->addStretch();
    // The tab itself takes no input, so focus given to it goes to the start time.
    setFocusProxy(start_);
}

void MidnightTab::Load()
{
    const MidnightPeriod period = MidnightPeriod::Load(db_);
    start_->setTime(QTime::fromString(period.start, "HH:mm"));
    end_->setTime(QTime::fromString(period.end, "HH:mm"));
    shown_ = ReadFields(*this);
}

void MidnightTab::Save()
{
    if (!CheckRight(SetupRight::timedBilling)) return;
    // Must come before shown_ is renewed, or there would be no difference left to describe.
    const SettingLog log("修改午夜房时段", ChangesText(shown_, ReadFields(*this)));
    MidnightPeriod{start_->Value(), end_->Value()}.Save(db_);
    // Without this a second save would log the first change again.
    shown_ = ReadFields(*this);
    ShowSuccessBox("保存成功！");
}
