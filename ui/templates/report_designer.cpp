/*
 * Edits a template in a window: the text in the middle, tools above it, paper and insertable names
 * at the side. The constructor loads the stored template, builds the widgets and last records the
 * field values in shown_, against which Save describes the changes. Preview and Save both take the
 * state through OnScreen, which refuses paper without room. The document's modified flag covers
 * text and paper alike and decides whether reject asks before closing.
 */
#include "ui/templates/report_designer.h"

#include "core/setting_log.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/entry_fields.h"
#include "ui/templates/filled_report.h"
#include "ui/templates/paper_fields.h"
#include "ui/templates/report_preview.h"
#include "ui/templates/template_edit.h"

#include <QTreeWidget>

namespace {

constexpr int widthStep = 3; // percent of the table

std::vector<Option> LetterSizes()
{
    std::vector<Option> sizes;
    // The same text serves as key and caption; MakeTextTools turns it back into a number with
    // toInt.
    for (const int points : {7, 8, 9, 10, 11, 12, 14, 16, 18, 20, 24})
        sizes.push_back({QString::number(points), QString::number(points)});
    return sizes;
}

void AddNames(QTreeWidget &tree, const QString &heading, const ReportData::Values &values)
{
    auto *group = new QTreeWidgetItem(&tree, {heading});
    // Enabled only, so a heading cannot be selected. A double click on it is still reported, which
    // is why MakeNames looks for a parent.
    group->setFlags(Qt::ItemIsEnabled);
    for (const QString &name : values.keys()) new QTreeWidgetItem(group, {name});
    group->sortChildren(0, Qt::AscendingOrder);
}

} // namespace

ReportDesigner::ReportDesigner(ReportData sample)
    : TFbaseform("报表设计 - " + sample.templateName), sample_(std::move(sample))
{
    // Loaded before any widget is made, so a missing or damaged template ends the constructor here
    // by its exception.
    const ReportTemplate stored = ReportTemplate::Load(sample_.templateName);
    text_ = new TemplateEdit(stored.html);
    text_->FitTo(stored.paper);
    text_->setAccessibleName("内容");
    // The callback uses paper_, which is set only when the constructor of PaperFields has
    // returned. That works because PaperFields does not call it while it is being built.
    paper_ = new PaperFields(stored.paper, [this] {
        text_->FitTo(paper_->Value());
        // A new margin may leave the text untouched, so the flag is set by hand; otherwise reject
        // would drop the new paper without asking.
        text_->document()->setModified();
    });

    auto *left = new QVBoxLayout;
    left->setSpacing(8);
    left->addLayout(MakeTextTools());
    left->addLayout(MakeTableTools());
    left->addWidget(text_, 1);
    auto *right = new QVBoxLayout;
    right->addWidget(paper_);
    right->addWidget(MakeNames(), 1);
    auto *columns = new QHBoxLayout;
    columns->addLayout(left, 1);
    columns->addLayout(right);

    auto *bar = new QHBoxLayout;
    auto *note = new QLabel("[名称]在打印时换成实际内容；含有明细项目的表格行，每条明细打印一行。");
    note->setProperty("role", "caption");
    bar->addWidget(note, 1);
    AddButton(bar, "预览(F4)", [this] { Preview(); });
    AddMainButton(bar, "保存(F5)", [this] { Save(); });
    AddCancelButton(bar, "退出(Esc)");

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 14);
    page->setSpacing(14);
    page->addLayout(columns, 1);
    page->addLayout(bar);
    text_->setFocus();
    resize(1120, 660);
    // Must come after all fields are built and filled, since Save compares the later values with
    // these.
    shown_ = ReadFields(*this);
}

// The cursor stays in the text.
void ReportDesigner::AddTool(QBoxLayout *bar, const QString &caption, std::function<void()> action)
{
    AddButton(bar, caption, std::move(action))->setFocusPolicy(Qt::NoFocus);
}

QLayout *ReportDesigner::MakeTextTools()
{
    auto *size = new ChoiceEdit(LetterSizes());
    size->setFocusPolicy(Qt::NoFocus);
    // The box follows the cursor through the text, so its value says nothing about what was
    // changed in the template.
    LeaveOutOfLog(*size);
    // The signal activated comes only from a choice by the user. With currentIndexChanged,
    // showSize would format text whenever the cursor moved.
    connect(size, &QComboBox::activated, this, [this, size] { text_->setFontPointSize(size->Value().toInt()); });
    const auto showSize = [this, size] {
        size->SetValue(QString::number(text_->textCursor().charFormat().font().pointSize()));
    };
    connect(text_, &QTextEdit::cursorPositionChanged, this, showSize);
    // Called once by hand, because the cursor has not moved since the connection was made.
    showSize();

    auto *bar = new QHBoxLayout;
    AddCaptioned(bar, "字号：", size);
    AddTool(bar, "加粗", [this] { text_->ToggleBold(); });
    AddTool(bar, "左对齐", [this] { text_->setAlignment(Qt::AlignLeft); });
    AddTool(bar, "居中", [this] { text_->setAlignment(Qt::AlignHCenter); });
    AddTool(bar, "右对齐", [this] { text_->setAlignment(Qt::AlignRight); });
    AddTool(bar, "撤销", [this] { text_->undo(); });
    bar->addStretch();
    return bar;
}

QLayout *ReportDesigner::MakeTableTools()
{
    auto *bar = new QHBoxLayout;
    AddTool(bar, "插入行", [this] { text_->InsertRow(); });
    AddTool(bar, "删除行", [this] { text_->RemoveRow(); });
    AddTool(bar, "插入列", [this] { text_->InsertColumn(); });
    AddTool(bar, "删除列", [this] { text_->RemoveColumn(); });
    AddTool(bar, "列加宽", [this] { text_->WidenColumn(widthStep); });
    AddTool(bar, "列变窄", [this] { text_->WidenColumn(-widthStep); });
    bar->addStretch();
    return bar;
}

QWidget *ReportDesigner::MakeNames()
{
    auto *tree = new QTreeWidget;
    tree->setHeaderHidden(true);
    tree->setFocusPolicy(Qt::NoFocus);
    // The first line stands for all of them, as only its names are needed. A sample without lines
    // gets no such group, and front() must not be called on it.
    if (!sample_.lines.empty()) AddNames(*tree, "报表数据", sample_.lines.front());
    AddNames(*tree, "单据内容", sample_.values);
    tree->expandAll();
    connect(tree, &QTreeWidget::itemDoubleClicked, this, [this](const QTreeWidgetItem *item) {
        // Names have a heading as parent, headings have none and insert nothing.
        if (item->parent()) text_->InsertName(item->text(0));
    });

    auto *group = new QGroupBox("可用名称（双击插入）");
    (new QVBoxLayout(group))->addWidget(tree);
    return group;
}

ReportTemplate ReportDesigner::OnScreen() const
{
    if (!paper_->Value().HasRoom()) throw Error("纸张太小或边距太大，请检查！");
    return {sample_.templateName, paper_->Value(), text_->toHtml()};
}

void ReportDesigner::Preview()
{
    // The preview keeps only a reference, so the report must live until exec returns. It is made
    // from the text on screen, saved or not.
    const FilledReport report(OnScreen(), sample_);
    ReportPreview(report).exec();
}

void ReportDesigner::Save()
{
    // Comes first: when the paper has no room this throws before anything is logged or stored.
    const ReportTemplate edited = OnScreen();
    QString changes = ChangesText(shown_, ReadFields(*this), sample_.templateName);
    // Bold letters, for example, may show in no field. The modified flag then still gives the log
    // a general sentence instead of an empty one.
    if (changes.isEmpty() && text_->document()->isModified()) changes = sample_.templateName + "，排版已修改";
    const SettingLog log("修改打印格式", changes);
    StoreInFiles([&] { edited.Save(); });
    accept();
}

void ReportDesigner::reject()
{
    // An unmodified document closes without a question. Save leaves through accept and so does not
    // pass here.
    if (!text_->document()->isModified() ||
        ShowConfirmBox("打印格式已经修改，尚未保存。<br>确定要放弃修改吗？") == BoxAnswer::Confirmed)
        TFbaseform::reject();
}
