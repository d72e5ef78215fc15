#include "screens/station/habits_page.h"

#include "rules/company.h"
#include "screens/station/sms_group.h"
#include "ui/forms/entry_fields.h"

#include <QFormLayout>
#include <QGroupBox>

HabitsPage::HabitsPage(tdm &dm) : dm_(dm)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 0);
    page->setSpacing(8);
    auto *top = new QHBoxLayout, *columns = new QHBoxLayout;
    auto *right = new QVBoxLayout;
    top->setSpacing(14);
    columns->setSpacing(14);
    right->setSpacing(8);
    right->addLayout(columns);
    right->addWidget(sms_ = new SmsGroup(dm.db));
    page->addLayout(top);
    page->addWidget(MakeCompany());
    page->addStretch();

    QBoxLayout *shown = AddGroup(top, "界面显示设置");
    top->addLayout(right);
    const auto hide = [&](const char *key, const QString &caption) { Add(shown, dm.printer, "five", key, caption); };
    hide("viewdeskno", "不显示餐台编号");
    hide("viewdeskname", "不显示餐台名称");
    hide("viewseatnum", "不显示座位数量");
    hide("viewmannum", "不显示宾客人数");
    hide("viewmoney", "不显示消费金额");
    Add(shown, dm.system, "viewstyle", "Showright", "显示右侧信息栏", true);
    Add(shown, dm.system, "viewstyle", "ShowTop", "显示顶部按钮", true);
    shown->addWidget(fullScreen_ = new TickEdit("全屏显示(遮挡住任务栏)", false));

    QBoxLayout *settling = AddGroup(columns, "结账设置");
    TickEdit *rounded = Add(settling, dm.printer, "five", "autoround", "金额自动四舍五入", true);
    TickEdit *cut = Add(settling, dm.printer, "five", "moneyround", "金额取整，精确到");
    settling->addWidget(roundingUnit_ = new ChoiceEdit({{"0", "个位"}, {"1", "十位"}}));
    Add(settling, dm.printer, "five", "viewdirtydesk", "结账离店餐台变为“脏台”");
    Add(settling, dm.printer, "five", "paymenttype", "启用结账不离店功能")->hide(); // only kept; nothing depends on it
    Add(settling, dm.printer, "five", "TTS", "结账时，使用语音播报消费金额功能");
    connect(rounded, &QCheckBox::toggled, cut, [cut](bool on) {
        if (on) cut->setChecked(false);
    });
    roundingUnit_->setEnabled(false);
    connect(cut, &QCheckBox::toggled, this, [this, rounded](bool on) {
        roundingUnit_->setEnabled(on);
        if (on) rounded->setChecked(false);
    });

    QBoxLayout *asked = AddGroup(columns, "其它设置");
    Add(asked, dm.printer, "five", "usekeyboard", "会员刷卡时，不允许通过键盘输入会员卡号查找会员");
    Add(asked, dm.printer, "five", "inputwaiter", "宾客开台时，必须输入服务员工信息");
    Add(asked, dm.printer, "five", "inputwhy", "宾客退菜时，可以不输入退菜原因");
    Add(asked, dm.printer, "five", "inputfreebillwhy", "免单操作时，可以不输入免单原因");
    Add(asked, dm.printer, "five", "printhurrybill", "宾客催菜时，在后厨打印机上打印催菜单");
}

QBoxLayout *HabitsPage::AddGroup(QBoxLayout *columns, const QString &caption)
{
    auto *group = new QGroupBox(caption);
    auto *rows = new QVBoxLayout(group);
    rows->setAlignment(Qt::AlignTop);
    columns->addWidget(group);
    return rows;
}

QWidget *HabitsPage::MakeCompany()
{
    auto *group = new QGroupBox("企业信息设置");
    auto *columns = new QHBoxLayout(group);
    columns->setSpacing(24);
    auto *left = new QFormLayout, *right = new QFormLayout;
    for (QFormLayout *rows : {left, right}) rows->setSpacing(6);
    columns->addLayout(left, 2);
    columns->addLayout(right, 3);
    left->addRow("企业名称：", name_ = new TextEdit({}, 20));
    left->addRow("联系电话：", telephone_ = new TextEdit({}, 50));
    right->addRow("电子信箱：", mail_ = new TextEdit({}, 50));
    right->addRow("联系地址：", address_ = new TextEdit({}, 200));
    return group;
}

TickEdit *HabitsPage::Add(QBoxLayout *group, Settings &file, const char *section, const char *key, const QString &caption, bool missing)
{
    auto *tick = new TickEdit(caption, missing);
    habits_.push_back({&file, section, key, missing, tick});
    group->addWidget(tick);
    return tick;
}

void HabitsPage::Load()
{
    for (const Habit &habit : habits_) habit.tick->setChecked(habit.file->Flag(habit.section, habit.key, habit.missing));
    fullScreen_->setChecked(dm_.system.Number("viewstyle", "MainBorder") == 0);
    roundingUnit_->SetValue(QString::number(dm_.printer.Number("five", "moneyroundtype")));
    sms_->Load();
    const Company company = Company::Read(dm_.db);
    name_->SetValue(company.xtxx_dwmc);
    telephone_->SetValue(company.xtxx_dwdh);
    mail_->SetValue(company.xtxx_dzxx);
    address_->SetValue(company.xtxx_lxdz);
}

void HabitsPage::Save()
{
    for (const Habit &habit : habits_) habit.file->WriteFlag(habit.section, habit.key, habit.tick->Value());
    dm_.system.WriteNumber("viewstyle", "MainBorder", fullScreen_->Value() ? 0 : 2);
    dm_.printer.WriteNumber("five", "moneyroundtype", std::max(0, roundingUnit_->currentIndex()));
}

void HabitsPage::SaveInDatabase()
{
    sms_->Save();
    Company{name_->Value(), telephone_->Value(), mail_->Value(), address_->Value()}.Save(dm_.db);
}
