#include "screens/station/tfprint_style1.h"

#include "rules/kitchen/ticket_preview.h"
#include "screens/station/settings_fields.h"
#include "screens/station/tfprint_newname.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/option_lists.h"

#include <QGroupBox>
#include <QScopedValueRollback>

tfprint_style1::tfprint_style1(Database &db, TicketKind kind, const QString &style)
    : TFbaseform(kind == TicketKind::Kitchen ? "后厨单小票格式设置" : "划菜单小票格式设置"), styles_(db), kind_(kind),
      samples_(SampleLines(db)), names_(new ChoiceEdit(NamedOptions(styles_.Names(kind)), style)), width_(NarrowNumberEdit("xpys1_kd")),
      preview_(new QPlainTextEdit)
{
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 18, 24, 20);
    page->setSpacing(14);
    auto *columns = new QHBoxLayout;
    columns->setSpacing(14);
    page->addLayout(columns, 1);

    auto *fields = new QVBoxLayout;
    auto *rows = new QGridLayout;
    AddRow(rows, "选择小票格式：", names_);
    auto *line = AddRow(rows, "小票每一行的最大长度为", width_);
    line->addWidget(new QLabel("个字符"));
    line->addStretch();
    fields->addLayout(rows);
    fields->addWidget(MakeHeadGroup());
    fields->addWidget(MakeDetailGroup());
    fields->addWidget(MakeOtherGroup());
    fields->addStretch();
    columns->addLayout(fields);

    preview_->setReadOnly(true);
    preview_->setFocusPolicy(Qt::NoFocus);
    preview_->setLineWrapMode(QPlainTextEdit::NoWrap);
    QFont paper("Noto Sans Mono CJK SC");
    paper.setPointSizeF(10.5);
    preview_->setFont(paper);
    preview_->setMinimumSize(400, 440);
    columns->addWidget(preview_, 1);

    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    AddButton(bar, "另存为(F4)", [this] { SaveAs(); });
    AddButton(bar, "删除(Del)", [this] { Remove(); });
    OnKey(this, Qt::Key_Delete, [this] { Remove(); });
    bar->addStretch();
    AddMainButton(bar, "保存(F5)", [this] { Save(); });
    AddCancelButton(bar);
    page->addLayout(bar);

    connect(names_, &QComboBox::currentIndexChanged, this, [this] { ShowErrorsOf([this] { LoadStyle(); }); });
    connect(width_, &QLineEdit::textChanged, this, [this] { ShowPreview(); });
    LoadStyle();
}

TickEdit *tfprint_style1::AddSwitch(const QString &caption, bool TicketStyle::*field)
{
    auto *tick = new TickEdit(caption, false);
    switches_.push_back({field, tick});
    connect(tick, &QCheckBox::toggled, this, [this] { ShowPreview(); });
    return tick;
}

QWidget *tfprint_style1::MakeHeadGroup()
{
    auto *group = new QGroupBox("小票标题内容设置");
    auto *grid = new QGridLayout(group);
    grid->addWidget(AddSwitch("单据类型", &TicketStyle::xpys1_djlx), 0, 0);
    grid->addWidget(AddSwitch("顺序号", &TicketStyle::xpys1_sxh), 0, 1);
    grid->addWidget(AddSwitch("餐台号", &TicketStyle::xpys1_ctbh), 0, 2);
    grid->addWidget(AddSwitch("宾客人数", &TicketStyle::xpys1_bkrs), 1, 0);
    grid->addWidget(AddSwitch("打印时间", &TicketStyle::xpys1_dysj), 1, 1);
    grid->addWidget(AddSwitch("操作员", &TicketStyle::xpys1_czy), 1, 2);
    return group;
}

QWidget *tfprint_style1::MakeDetailGroup()
{
    auto *group = new QGroupBox("小票明细内容设置");
    auto *grid = new QGridLayout(group);
    constexpr int rows = 4, columnsOfCell = 4;
    grid->setColumnMinimumWidth(columnsOfCell - 1, 14);
    for (const char *caption : {"项目名称", "项目单价", "折后单价", "项目数量", "合计金额", "惠后合计", "项目单位"}) {
        const Cell cell{caption, new TickEdit(caption, false), NarrowNumberEdit(QString(caption) + "宽度")};
        const int row = int(cells_.size()) % rows, column = int(cells_.size()) / rows * columnsOfCell;
        grid->addWidget(cell.tick, row, column);
        grid->addWidget(cell.width, row, column + 1);
        grid->addWidget(new QLabel("个字符"), row, column + 2);
        connect(cell.tick, &QCheckBox::toggled, this, [this] { ShowPreview(); });
        connect(cell.width, &QLineEdit::textChanged, this, [this] { ShowPreview(); });
        cells_.push_back(cell);
    }
    grid->addWidget(AddSwitch("制作要求", &TicketStyle::xpys1_zzyq), rows - 1, columnsOfCell);
    return group;
}

QWidget *tfprint_style1::MakeOtherGroup()
{
    auto *group = new QGroupBox("小票其它内容设置");
    (new QVBoxLayout(group))->addWidget(AddSwitch("打印小票明细的标题栏", &TicketStyle::xpys1_dymxbt));
    return group;
}

void tfprint_style1::LoadStyle()
{
    {
        const QScopedValueRollback quiet(loading_, true);
        const TicketStyle style = styles_.Load(kind_, names_->Value());
        width_->setText(QString::number(style.xpys1_kd));
        for (const Switch &one : switches_) one.tick->setChecked(style.*one.field);
        for (size_t i = 0; i < cells_.size(); ++i) {
            cells_[i].tick->setChecked(style.columns[i].shown);
            cells_[i].width->setText(QString::number(style.columns[i].width));
        }
    }
    ShowPreview();
}

void tfprint_style1::ShowPreview()
{
    if (!loading_ && WhyNot().isEmpty()) preview_->setPlainText(TicketPreview(OnScreen(), samples_).join('\n'));
}

TicketStyle tfprint_style1::OnScreen() const
{
    TicketStyle style{.xpys1_mc = names_->Value(), .xpys1_kd = width_->Value()};
    for (const Switch &one : switches_) style.*one.field = one.tick->Value();
    for (size_t i = 0; i < cells_.size(); ++i) style.columns[i] = {cells_[i].tick->Value(), cells_[i].width->Value()};
    return style;
}

QString tfprint_style1::WhyNot() const
{
    if (!HoldsNumber(width_)) return "小票每一行的最大长度设置不正确，请检查！";
    for (const Cell &cell : cells_)
        if (!HoldsNumber(cell.width)) return cell.caption + "的字符数设置不正确，请检查！";
    return {};
}

TicketStyle tfprint_style1::Checked() const
{
    if (const QString why = WhyNot(); !why.isEmpty()) throw Error(why);
    return OnScreen();
}

void tfprint_style1::Save()
{
    styles_.Save(kind_, Checked());
    ShowMessageBox("小票样式保存成功！");
    accept();
}

void tfprint_style1::SaveAs()
{
    TicketStyle style = Checked();
    const auto name = tfprint_newname([&](const QString &typed) {
                          style.xpys1_mc = typed;
                          styles_.SaveAs(kind_, style);
                      }).Run();
    if (!name) return;
    names_->addItem(*name, *name);
    ShowMessageBox("当前小票样式已经成功保存为新的样式！");
}

void tfprint_style1::Remove()
{
    const QString name = names_->Value();
    if (styles_.IsBuiltIn(kind_, name)) {
        ShowMessageBox("该小票打印格式是系统内置的格式。允许修改设置，但不允许删除！");
    } else if (ShowConfirmBox("确定要删除当前的小票打印格式吗？") == BoxAnswer::Confirmed) {
        styles_.Remove(kind_, name);
        names_->removeItem(names_->currentIndex());
        ShowMessageBox("小票样式删除成功！");
    }
    LoadStyle();
}
