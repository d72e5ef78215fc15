#include "chipwriter/key_file_page.h"

#include "chipwriter/key_file.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/file_choice.h"
#include "ui/forms/plain_button.h"
#include "ui/theme/theme.h"

#include <QGroupBox>
#include <QLabel>

KeyFilePage::KeyFilePage(const CardDesk &desk) : CardPage("密码文件", desk), note_(MakeNote())
{
    auto *files = new QHBoxLayout;
    files->setSpacing(8);
    export_ = AddMainButton(files, "导出密码文件", [this] { Export(); });
    QPushButton *import = AddButton(files, "导入密码", [this] { Import(); });
    QPushButton *explain = AddButton(files, "说明", [this] { note_->setVisible(!note_->isVisible()); });
    explain->setIcon(ThemeIcon("help"));
    files->addStretch();
    content_->addLayout(files);
    content_->addWidget(note_);
    content_->addStretch();

    bar_->addStretch();
    QPushButton *back = AddButton(bar_, "上一步", [this] { desk_.turnTo(CardDesk::Single); });
    QPushButton *next = AddButton(bar_, "下一步", [this] {
        if (desk_.keys.Accept(NewKeyProblem(desk_.keys.Keys()))) desk_.turnTo(CardDesk::Batch);
    });
    QPushButton *close = AddButton(bar_, "取消(Esc)", desk_.close);
    WalkThrough({{"btn2", export_},
                 {"N2", import},
                 {"img4", explain},
                 {"Button7", back},
                 {"Button8", next},
                 {"Button9", close}});
}

void KeyFilePage::Expect(CardKind kind) { export_->setVisible(kind == CardKind::Contactless); }

QWidget *KeyFilePage::MakeNote()
{
    auto *note = new QGroupBox("说明");
    note->setObjectName("Panel9");
    auto *line = new QHBoxLayout(note);
    line->addWidget(new QLabel("1. 如果原卡密码和新卡密码不同，写卡的同时将卡密码改成新卡密码。\n"
                               "2. 导出密码文件是将新卡密码输入框中的内容导出来。\n"
                               "3. 导出的nwk.ey文件，可与其他Norwyn软件配合使用。\n"
                               "4. 使用时将导出的nwk.ey文件，放到Norwyn软件应用程序同一目录下。"),
                    1);
    auto *close = PlainButton("关闭", [note] { note->hide(); });
    close->setObjectName("SpeedButton10");
    line->addWidget(close, 0, Qt::AlignBottom);
    note->hide();
    return note;
}

void KeyFilePage::Export()
{
    const TypedKeys keys = desk_.keys.Keys();
    if (keys.next != keys.confirmed) {
        ShowMessageBox("两次密码输入不一致，请检查！");
        return desk_.keys.FocusOn(KeyBox::Next);
    }
    if (keys.next.isEmpty()) return;
    const QString file = ChooseNewFile("导出密码文件", "密码文件 (*.ey)", "nwk.ey");
    if (!file.isEmpty() && MayWriteOver(file)) ExportKey(keys.next, file);
}

void KeyFilePage::Import()
{
    const QString file = ChooseFile("导入密码");
    if (!file.isEmpty()) desk_.keys.SetCurrentKey(ImportKey(file));
}
