#include "screens/front/clearing/tfcleardb.h"

#include "screens/front/clearing/clearing_choices.h"
#include "ui/forms/shown_text.h"

#include <QGroupBox>

tfclearDB::tfclearDB() : TFbaseform("数据清理")
{
    auto *choices = new ClearingChoices(ClearingChoices::Place::CleanUp);
    auto *group = new QGroupBox("系统数据清理 ");
    (new QVBoxLayout(group))->addWidget(choices);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(24, 14, 24, 18);
    page->setSpacing(12);
    page->addWidget(group, 1);
    page->addWidget(new ShownText("注：数据清理后，不可恢复。在进行数据清理之前，请先备份好数据。", "alarm"));
    QHBoxLayout *bar = AddButtonRow(page);
    AddButton(bar, "开始清理", [choices] { choices->Clear(); })->setProperty("role", "danger");
    AddCancelButton(bar, "退出(Esc)");
}

void ShowDataCleanUp() { tfclearDB().exec(); }
