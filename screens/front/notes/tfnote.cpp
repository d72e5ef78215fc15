/*
 * Edits one text that is kept as RTF in a file in the program's folder. The constructor builds the
 * bar and the editor, loads the file, and only then connects textChanged to Save, so that loading
 * doesn't write the file back. From then on a change of the text rewrites the whole file, and done
 * tries once more if the last write failed. The search box, the format controls and the context
 * menu all work on the same editor.
 */
#include "screens/front/notes/tfnote.h"

#include "core/clock.h"
#include "core/whole_file.h"
#include "screens/front/notes/note_formats.h"
#include "screens/front/notes/rtf_reader.h"
#include "screens/front/notes/rtf_writer.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/flow_layout.h"
#include "ui/forms/popup_menu.h"
#include "ui/forms/small_button.h"
#include "ui/touch/touch_screen.h"

#include <QScreen>
#include <QTextEdit>

namespace {

constexpr QSize usualSize(1180, 620);

QString NotesFile() { return ProgramFolder() + "/tempbook.rtf"; }

} // namespace

tfnote::tfnote() : TFbaseform("便笺记录"), editor_(new QTextEdit)
{
    editor_->setObjectName("notes");
    // Pasted text loses its own formatting; what is pasted or typed takes the editor's current
    // format.
    editor_->setAcceptRichText(false);
    OfferMenu(*editor_, [this](PopupMenu &menu) { FillMenu(menu); });
    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 10, 14, 8);
    page->addWidget(MakeBar());
    page->addWidget(editor_, 1);
    page->addWidget(new ShownText(
        " 注：打开便笺记录窗口的快捷键是F4。按Esc键可直接关闭便笺记录窗口，便笺内容会自动保存。", "caption"));
    // On an available area of 1024 x 740 this gives 1024 x 620.
    resize(usualSize.boundedTo(screen()->availableSize()));

    Load();
    editor_->moveCursor(QTextCursor::End);
    editor_->setCurrentCharFormat(formats_->Value());
    editor_->setFocus();
    connect(editor_, &QTextEdit::textChanged, this, [this] { Save(); });
}

QWidget *tfnote::MakeBar()
{
    auto *finder = new QWidget;
    auto *line = new QHBoxLayout(finder);
    line->setContentsMargins(0, 0, 0, 0);
    AddCaptioned(line, "请输入要查找的信息：", search_ = new SearchEdit);
    AddMainButton(line, "查找(F5)", [this] { Find(); });
    if (IsTouchScreen()) AddCancelButton(line, "关闭(Esc)");
    // A changed search text is looked for from the beginning again.
    connect(search_, &QLineEdit::textChanged, this, [this] { searchFrom_ = 0; });

    formats_ = new NoteFormats([this](const QTextCharFormat &change) {
        // Merging touches only the properties that are set in the change. With a selection it
        // alters the selected text, without one the text typed next.
        editor_->mergeCurrentCharFormat(change);
        editor_->setFocus();
    });
    for (QComboBox *list : formats_->findChildren<QComboBox *>()) WalkWithKeys(list);

    const auto stamp = [this] { editor_->insertPlainText(Now().toString("yyyy年MM月dd日 HH:mm")); };
    formats_->layout()->addWidget(SmallButton("stamp", "clock", "插入当前日期时间", stamp));

    auto *bar = new QWidget;
    auto *flow = new FlowLayout(bar);
    flow->addWidget(finder);
    flow->addWidget(formats_);
    return bar;
}

void tfnote::FillMenu(PopupMenu &menu)
{
    const bool isSelected = editor_->textCursor().hasSelection();
    menu.Add(
        "剪切", [this] { editor_->cut(); }, isSelected);
    menu.Add(
        "复制", [this] { editor_->copy(); }, isSelected);
    menu.Add(
        "粘贴", [this] { editor_->paste(); }, editor_->canPaste());
    menu.Add(
        "删除", [this] { editor_->textCursor().removeSelectedText(); }, isSelected);
    menu.Add(
        "撤销", [this] { editor_->undo(); }, editor_->document()->isUndoAvailable());
    menu.addSeparator();
    // This adds a new paragraph at the end, wherever the cursor is, while the stamp button inserts
    // at the cursor.
    menu.Add("插入日期", [this] { editor_->append(Today().toString("yyyy-MM-dd")); });
    menu.Add("插入时间", [this] { editor_->append(Now().time().toString("HH:mm:ss")); });
}

void tfnote::Load()
{
    QFile file(NotesFile());
    // A file that doesn't exist has size 0 too, so the first use begins with an empty text instead
    // of an error.
    if (file.size() == 0) return;
    if (!file.open(QIODevice::ReadOnly) || !ReadRtf(file.readAll(), *editor_->document()))
        throw Error("便笺文件[tempbook.rtf]无法读取。<br>请修复或移走该文件后再打开便笺记录！");
    // Undo must not be able to take back the loaded text.
    editor_->document()->clearUndoRedoStacks();
}

void tfnote::Save()
{
    WholeFile file(NotesFile());
    const bool isSaved = file.open(QIODevice::WriteOnly) && file.write(WriteRtf(*editor_->document())) >= 0 &&
                         file.commit();
    // Only the first of several failures in a row is reported, or a message would come with every
    // key. A save that works resets the flag.
    const bool wasTold = std::exchange(isUnsaved_, !isSaved);
    if (!isSaved && !wasTold) ShowMessageBox("便笺内容无法保存到文件[tempbook.rtf]！");
}

void tfnote::Find()
{
    const QString wanted = search_->Value();
    const qsizetype place = wanted.isEmpty() ? -1 : editor_->toPlainText().indexOf(wanted, searchFrom_);
    // The next search begins one character further on, and a miss gives -1 + 1 = 0, the start. In
    // "abcabc" the text "abc" is found at 0, then at 3, then not at all, then at 0 again.
    searchFrom_ = place + 1;
    if (place < 0) return ShowMessageBox("没有您要找的字符！", "提示");
    QTextCursor found(editor_->document());
    found.setPosition(int(place));
    found.setPosition(int(place + wanted.size()), QTextCursor::KeepAnchor);
    editor_->setTextCursor(found);
}

void tfnote::done(int result)
{
    // The flag is cleared before the call, so that Save reports a second failure instead of taking
    // it for one already told.
    if (std::exchange(isUnsaved_, false)) Save();
    TFbaseform::done(result);
}

void ShowNotes() { tfnote().exec(); }
