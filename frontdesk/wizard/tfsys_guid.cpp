/*
 * Leads through setting up a restaurant, from a welcome page to four stages: clearing data,
 * management settings, station settings and finish. The outer stack switches between the welcome
 * page and the stages, and the inner stack between the stages themselves. All movement goes
 * through GoTo, which keeps the pages, buttons and focus in step. Data is cleared only by Next on
 * the first stage, and a refusal there keeps the operator on it.
 */
#include "frontdesk/wizard/tfsys_guid.h"

#include "core/tdm.h"
#include "rules/catalogue/dish_search.h"
#include "screens/front/clearing/clearing_choices.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/help_key.h"
#include "ui/forms/plain_button.h"
#include "ui/forms/shown_text.h"
#include "ui/forms/timgbtn.h"
#include "ui/program/program_start.h"
#include "ui/theme/theme.h"

#include <QCheckBox>
#include <QGridLayout>
#include <QGroupBox>
#include <QPushButton>
#include <QStackedWidget>

namespace {

constexpr int buttonHeight = 44, buttonWidth = 160, stepsInRow = 3;

QLabel *Paragraph(const QString &text, const QString &role = {})
{
    auto *label = new ShownText(text, role);
    label->setWordWrap(true);
    return label;
}

} // namespace

TFsys_guid::TFsys_guid() : TFbaseform("系统设置向导"), outer_(new QStackedWidget), stages_(new QStackedWidget)
{
    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(24, 16, 24, 18);
    all->setSpacing(12);
    all->addWidget(new ShownText("欢迎使用" + Product::Name + "系统", "title"));
    all->addWidget(outer_, 1);
    outer_->addWidget(MakeWelcome());
    outer_->addWidget(MakeStages());
    // Must come last: GoTo uses the buttons and the clearing choices that both Make methods
    // create. The welcome page is added first because GoTo expects it at index 0 of the outer
    // stack.
    GoTo(Welcome);
}

QWidget *TFsys_guid::MakeWelcome()
{
    auto *page = new QWidget;
    auto *rows = new QVBoxLayout(page);
    rows->setContentsMargins(0, 12, 0, 0);
    rows->setSpacing(36);
    rows->addWidget(Paragraph(
        "感谢您使用本软件系统！当前窗口是“设置向导”的第一个界面。请对照下面列举的场景，来选择适合您的操作。"));
    // Adds one line to the page, with the situation on the left and its button on the right. It
    // returns the button so that the third one can be kept for the focus and given the main role.
    const auto offer = [&](const QString &situation, const QString &caption, std::function<void()> action) {
        auto *line = new QHBoxLayout;
        line->setSpacing(36);
        line->addWidget(Paragraph(situation), 1);
        rows->addLayout(line);
        QPushButton *button = AddButton(line, caption, std::move(action));
        button->setFixedSize(buttonWidth, buttonHeight);
        return button;
    };
    offer(
        "（1）.如果您对软件无任何了解，建议您打开软件中附带的“帮助文档”，进行阅读，以便对软件的功能及特性做一个大致了解。",
        "打开帮助文档", OpenHelpBook);
    offer(
        "（2）.如果您已经对软件功能模块有所了解，建议您根据软件中附带的演示数据，试着操作软件，以便快速掌握软件各功能模块的使用。",
        "试用演示数据", [this] { TryDemonstration(); });
    begin_ = offer(
        "（3）.如果您已经基本熟悉了软件的功能，并希望录入自己的数据，开始对业务进行管理。则请点击“进入设置向导”按钮，开始进行设置。",
        "进入设置向导", [this] { GoTo(ClearingStage); });
    begin_->setProperty("role", "main");
    rows->addStretch();
    auto *bar = new QHBoxLayout;
    bar->addStretch();
    rows->addLayout(bar);
    AddCancelButton(bar, "关闭(Esc)");
    return page;
}

void TFsys_guid::TryDemonstration()
{
    // Without dishes there is nothing to try, so the exception ends the method before the success
    // message and the wizard stays open.
    if (DishSearch(DM().db).All({}).empty())
        throw Error("这是一家空的餐厅，没有演示数据可以试用。<br>请点击“进入设置向导”，录入自己的数据。");
    ShowSuccessBox("关闭“管理设置”，双击餐台图上的空闲餐台，就能开台、点菜和结账。<br>"
                   "需要时，再从“管理设置”打开设置向导。<br>演示数据已经准备完毕！");
    reject();
}

QWidget *TFsys_guid::MakeStages()
{
    auto *column = new QVBoxLayout;
    // The calls must follow the order of the Stage enum, since each stage takes the next index of
    // the stack. The assignment in the argument is done before AddStage starts, which lets it
    // recognise this content and mark its note as an alarm.
    AddStage(column, "数据清理", "说明：数据清除后不可恢复。建议先对数据库做备份。请谨慎操作！",
             clearing_ = new ClearingChoices(ClearingChoices::Place::Wizard));
    AddStage(column, "管理设置", "说明：由于各设置项之间存在有一定的联系，所以，请按照按钮上的编号顺序，逐项进行设置。",
             MakeStepButtons(SetupSteps()));
    AddStage(column, "前台设置", "说明：这里的设置，可以根据业务的实际情况进行。", MakeStepButtons(StationSteps()));
    AddStage(column, "完成", "请确认上述各步骤中的设置均已完成。然后，重新启动软件，开始正常使用！",
             Paragraph("至此步骤时，您已经完成了系统的基本设置工作。", "header"));
    column->addStretch();

    auto *page = new QWidget;
    auto *grid = new QGridLayout(page);
    grid->setContentsMargins(0, 0, 0, 0);
    grid->setSpacing(14);
    grid->addLayout(column, 0, 0);
    grid->addWidget(stages_, 0, 1);
    auto *bar = new QHBoxLayout;
    grid->addLayout(bar, 1, 0, 1, 2);
    bar->addStretch();
    // From the first stage this gives 0 - 1 = -1, which is Welcome, so no special case is needed.
    AddButton(bar, "上一步", [this] { GoTo(stages_->currentIndex() - 1); });
    next_ = AddButton(bar, "下一步", [this] { Next(); });
    AddCancelButton(bar, "关闭(Esc)");
    // Ticking a box changes whether Next would delete something, so its look is updated at each
    // toggle and not just on a change of stage.
    for (const QCheckBox *box : clearing_->findChildren<QCheckBox *>())
        connect(box, &QCheckBox::toggled, this, &TFsys_guid::ShowWhetherNextDeletes);
    return page;
}

QWidget *TFsys_guid::MakeStepButtons(const std::vector<WizardStep> &steps)
{
    auto *panel = new QWidget;
    auto *grid = new QGridLayout(panel);
    grid->setContentsMargins(0, 0, 0, 0);
    grid->setSpacing(18);
    for (int i = 0; i < std::ssize(steps); ++i) {
        auto *button = PlainButton(steps[i].caption.trimmed(), steps[i].open);
        button->setFixedHeight(buttonHeight);
        // Fills the rows from left to right: with three in a row, the fifth button (i = 4) goes to
        // row 1, column 1.
        grid->addWidget(button, i / stepsInRow, i % stepsInRow);
    }
    return panel;
}

void TFsys_guid::AddStage(QBoxLayout *column, const QString &caption, const QString &note, QWidget *content)
{
    auto *group = new QGroupBox(caption);
    auto *rows = new QVBoxLayout(group);
    rows->setSpacing(14);
    rows->addWidget(content);
    rows->addWidget(Paragraph(note, content == clearing_ ? "alarm" : "caption"));
    rows->addStretch();
    // The index given by the stack is also the stage's number and its place in stageButtons_. All
    // three match only as long as every stage is added through this method.
    const int stage = stages_->addWidget(group);

    auto *button = new TImgBtn(caption);
    button->setFixedSize(buttonWidth, buttonHeight);
    OnClick(button, [this, stage] { GoTo(stage); });
    column->addWidget(button);
    stageButtons_.push_back(button);
}

// Accepts Welcome to Finish; a number beyond that would match no stage.
void TFsys_guid::GoTo(int stage)
{
    outer_->setCurrentIndex(stage == Welcome ? 0 : 1);
    // Welcome is -1 and has no page in this stack, so the first stage is set behind it. This must
    // precede ShowWhetherNextDeletes, which reads the current index.
    stages_->setCurrentIndex(std::max(stage, 0));
    next_->setEnabled(stage != Finish);
    ShowWhetherNextDeletes();
    (stage == Welcome ? begin_ : next_)->setFocus(); // so that Enter leads on
    // On Welcome no number matches, so all stage buttons are released.
    for (int each = ClearingStage; each <= Finish; ++each) {
        if (each == stage) stageButtons_[each]->StayDown();
        else stageButtons_[each]->backoldstate();
    }
}

void TFsys_guid::ShowWhetherNextDeletes()
{
    // Both conditions are needed: ticks may remain after a jump to another stage, where Next
    // deletes nothing.
    const bool deletes = stages_->currentIndex() == ClearingStage && !clearing_->Value().ticked.empty();
    SetRole(*next_, deletes ? "irreversible" : "main");
}

void TFsys_guid::Next()
{
    const int stage = stages_->currentIndex();
    if (stage == Finish) return;
    // ClearData runs only when Next leaves the clearing stage. The stage buttons call GoTo
    // directly, so skipping ahead with them clears nothing, even with boxes ticked.
    if (stage != ClearingStage || ClearData()) GoTo(stage + 1);
}

bool TFsys_guid::ClearData()
{
    // With nothing ticked there is nothing to clear, and the wizard may go on.
    if (clearing_->Value().ticked.empty()) return true;
    const auto outcome = clearing_->Clear();
    if (outcome == DataClearing::Outcome::Done) // going back and on again must not clear what is entered from here on
        for (QCheckBox *box : clearing_->findChildren<QCheckBox *>()) box->setChecked(false);
    // Only a refusal holds the operator back. Any other outcome goes on, but the ticks are removed
    // only after Done.
    return outcome != DataClearing::Outcome::Refused;
}
