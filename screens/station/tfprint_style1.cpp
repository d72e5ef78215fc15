/*
 * Edits a ticket style with a live text preview beside the fields. FillFields copies the stored
 * style into the fields, OnScreen builds a style back from them, and both the preview and saving
 * use that result. Flags are tied to their ticks through pointers to members, while the columns
 * are matched by position. The base class decides when to fill, preview and save.
 */
#include "screens/station/tfprint_style1.h"

#include "rules/kitchen/ticket_preview.h"
#include "screens/station/receipt_view.h"

#include <QGroupBox>

tfprint_style1::tfprint_style1(Database &db, TicketKind kind, const QString &style)
    : StyleEditor(kind == TicketKind::Kitchen ? "后厨单小票格式设置" : "划菜单小票格式设置",
                  TicketStyles(db).Names(kind), style),
      styles_(db), kind_(kind), samples_(SampleLines(db)), width_(MakeNumber("xpys1_kd", "小票每一行的最大长度")),
      preview_(SamplePaper(10.5))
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
    preview_->setMinimumSize(400, 440);
    columns->addWidget(preview_, 1);
    AddBar(page, AfterSaving::Close);
    // Comes last, because it fills the switches and cells made above and draws into preview_.
    ShowStyle();
}

TickEdit *tfprint_style1::AddSwitch(const QString &caption, bool TicketStyle::*field)
{
    // Storing the pointer to member with its tick lets FillFields and OnScreen handle the flags in
    // one loop, so a new flag needs no code there.
    switches_.push_back({field, MakeTick(caption)});
    return switches_.back().tick;
}

QWidget *tfprint_style1::MakeHeadGroup()
{
    auto *group = new QGroupBox("小票标题内容设置");
    auto *grid = new QGridLayout(group);
    grid->addWidget(AddSwitch("单据类型", &TicketStyle::showsKind), 0, 0);
    grid->addWidget(AddSwitch("顺序号", &TicketStyle::showsNumber), 0, 1);
    grid->addWidget(AddSwitch("餐台号", &TicketStyle::showsTable), 0, 2);
    grid->addWidget(AddSwitch("宾客人数", &TicketStyle::showsGuests), 1, 0);
    grid->addWidget(AddSwitch("打印时间", &TicketStyle::showsTime), 1, 1);
    grid->addWidget(AddSwitch("操作员", &TicketStyle::showsOperator), 1, 2);
    return group;
}

QWidget *tfprint_style1::MakeDetailGroup()
{
    auto *group = new QGroupBox("小票明细内容设置");
    auto *grid = new QGridLayout(group);
    constexpr int rows = 4, columnsOfCell = 4;
    grid->setColumnMinimumWidth(columnsOfCell - 1, 14);
    // The order has to match TicketStyle::columns, since cells_[i] is read from and written to
    // columns[i].
    for (const char *caption : {"项目名称", "项目单价", "折后单价", "项目数量", "合计金额", "惠后合计", "项目单位"}) {
        const Cell cell{MakeTick(caption), MakeNumber(QString(caption) + "宽度", QString(caption) + "的字符数")};
        // Cells run down four rows and then move one block to the right. The fifth caption has
        // index 4, so it lands in row 0, column 4; column 3 is the gap between the blocks.
        const int row = int(cells_.size()) % rows, column = int(cells_.size()) / rows * columnsOfCell;
        grid->addWidget(cell.tick, row, column);
        grid->addWidget(cell.width, row, column + 1);
        grid->addWidget(new QLabel("个字符"), row, column + 2);
        cells_.push_back(cell);
    }
    // Seven cells leave the last row of the second block free, which is row 3, column 4.
    grid->addWidget(AddSwitch("制作要求", &TicketStyle::showsRequests), rows - 1, columnsOfCell);
    return group;
}

QWidget *tfprint_style1::MakeOtherGroup()
{
    auto *group = new QGroupBox("小票其它内容设置");
    (new QVBoxLayout(group))->addWidget(AddSwitch("打印小票明细的标题栏", &TicketStyle::showsHeadings));
    return group;
}

void tfprint_style1::FillFields()
{
    // Loaded anew at each filling, so shown_ is the state that Store later passes along with the
    // edited style.
    shown_ = styles_.Load(kind_, Name());
    width_->SetValue(shown_.width);
    for (const Switch &one : switches_) one.tick->setChecked(shown_.*one.field);
    for (size_t i = 0; i < cells_.size(); ++i) {
        cells_[i].tick->setChecked(shown_.columns[i].shown);
        cells_[i].width->SetValue(shown_.columns[i].width);
    }
}

// ShowChange calls this only when the number fields hold numbers, so OnScreen can read them.
void tfprint_style1::ShowPreview() { preview_->setPlainText(TicketPreview(OnScreen(Name()), samples_).join('\n')); }

// The name is a parameter because saving a copy needs the same fields under another name.
TicketStyle tfprint_style1::OnScreen(const QString &name) const
{
    TicketStyle style{.name = name, .width = width_->Value()};
    for (const Switch &one : switches_) style.*one.field = one.tick->Value();
    for (size_t i = 0; i < cells_.size(); ++i) style.columns[i] = {cells_[i].tick->Value(), cells_[i].width->Value()};
    return style;
}
