#include "screens/station/habits_page.h"

#include "core/station_settings.h"
#include "rules/settlement/round_off.h"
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
    Add(shown, dm.printer, PrinterIni::hidesTableCode, "不显示餐台编号");
    Add(shown, dm.printer, PrinterIni::hidesTableName, "不显示餐台名称");
    Add(shown, dm.printer, PrinterIni::hidesSeats, "不显示座位数量");
    Add(shown, dm.printer, PrinterIni::hidesGuests, "不显示宾客人数");
    Add(shown, dm.printer, PrinterIni::hidesAmount, "不显示消费金额");
    Add(shown, dm.system, SystemIni::showsBillPane, "显示右侧信息栏");
    Add(shown, dm.system, SystemIni::showsTopBar, "显示顶部按钮");
    shown->addWidget(fullScreen_ = new TickEdit("全屏显示(遮挡住任务栏)", false));

    QBoxLayout *settling = AddGroup(columns, "结账设置");
    rounded_ = Add(settling, dm.printer, PrinterIni::roundsToYuan, "金额自动四舍五入");
    cut_ = Add(settling, dm.printer, PrinterIni::cutsDue, "金额取整，精确到");
    settling->addWidget(roundingUnit_ = new ChoiceEdit({{"0", "个位"}, {"1", "十位"}}));
    auto *example = new ShownText({}, "caption");
    settling->addWidget(example);
    const auto showExample = [this, example] {
        const Money due("128.60");
        const Money left = due - RoundOff(due, {.moneyround = true, .moneyroundtype = roundingUnit_->currentIndex()});
        example->setText("例如：" + due.Text() + " → " + left.Shortest());
    };
    connect(roundingUnit_, &QComboBox::currentIndexChanged, this, showExample);
    showExample();
    Add(settling, dm.printer, PrinterIni::leavesTableDirty, "结账离店餐台变为“脏台”");
    Add(settling, dm.printer, PrinterIni::settlesWithoutLeaving, "启用结账不离店功能")->hide();
    Add(settling, dm.printer, PrinterIni::speaksAmount, "结账时，使用语音播报消费金额功能");
    connect(rounded_, &QCheckBox::toggled, this, [this](bool on) {
        if (on) cut_->setChecked(false);
    });
    roundingUnit_->setEnabled(false);
    connect(cut_, &QCheckBox::toggled, this, [this](bool on) {
        roundingUnit_->setEnabled(on);
        if (on) rounded_->setChecked(false);
    });

    QBoxLayout *asked = AddGroup(columns, "其它设置");
    Add(asked, dm.printer, PrinterIni::findsMembersOnlyByCard, "会员刷卡时，不允许通过键盘输入会员卡号查找会员");
    Add(asked, dm.printer, PrinterIni::waiterIsRequired, "宾客开台时，必须输入服务员工信息");
    Add(asked, dm.printer, PrinterIni::returnReasonIsOptional, "宾客退菜时，可以不输入退菜原因");
    Add(asked, dm.printer, PrinterIni::waiverReasonIsOptional, "免单操作时，可以不输入免单原因");
    Add(asked, dm.printer, PrinterIni::printsHurryTickets, "宾客催菜时，在后厨打印机上打印催菜单");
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

TickEdit *HabitsPage::Add(QBoxLayout *group, Settings &file, const Setting<bool> &setting, const QString &caption)
{
    auto *tick = new TickEdit(caption, setting.missing);
    habits_.push_back({&file, setting, tick});
    group->addWidget(tick);
    return tick;
}

void HabitsPage::Load()
{
    for (const Habit &habit : habits_) habit.tick->setChecked(habit.setting.In(*habit.file));
    fullScreen_->setChecked(SystemIni::frame.In(dm_.system) == WindowFrame::FullScreen);
    roundingUnit_->SetValue(QString::number(PrinterIni::cutDigit.In(dm_.printer)));
    sms_->Load();
    before_ = Company::Read(dm_.db);
    name_->SetValue(before_.name);
    telephone_->SetValue(before_.phone);
    mail_->SetValue(before_.email);
    address_->SetValue(before_.address);
}

void HabitsPage::Save()
{
    for (const Habit &habit : habits_) habit.setting.Store(*habit.file, habit.tick->Value());
    SystemIni::frame.Store(dm_.system, fullScreen_->Value() ? WindowFrame::FullScreen : WindowFrame::Maximised);
    SettingsForm::WriteAsOne([this] {
        PrinterIni::roundsToYuan.Store(dm_.printer, rounded_->Value());
        PrinterIni::cutsDue.Store(dm_.printer, cut_->Value());
        PrinterIni::cutDigit.Store(dm_.printer, std::max(0, roundingUnit_->currentIndex()));
    });
}

void HabitsPage::SaveInDatabase(Transaction &change)
{
    sms_->Save(change);
    Company{name_->Value(), telephone_->Value(), mail_->Value(), address_->Value()}.Save(change, before_);
}
