/*
 * Runs the shared course of a style dialog: choosing a style fills the fields through the derived
 * class, and an edit redraws the preview while the numbers are valid. MakeTick and MakeNumber wire
 * their fields to that preview. shown_ keeps the fields as last loaded, for the change log. A
 * derived constructor has to call ShowStyle itself once its fields exist.
 */
#include "screens/station/style_editor.h"

#include "core/setting_log.h"
#include "screens/station/settings_fields.h"
#include "screens/station/tfprint_newname.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/forms/option_lists.h"

#include <QScopedValueRollback>

StyleEditor::StyleEditor(const QString &title, const QStringList &names, const QString &style)
    : TFbaseform(title), names_(new ChoiceEdit(NamedOptions(names), style))
{
    // An unknown style falls back to the first one. This comes before connecting, since ShowStyle
    // would reach pure virtual methods during construction.
    if (names_->currentIndex() < 0) names_->setCurrentIndex(0);
    connect(names_, &QComboBox::currentIndexChanged, this, [this] { ShowErrorsOf([this] { ShowStyle(); }); });
}

TickEdit *StyleEditor::MakeTick(const QString &caption)
{
    auto *tick = new TickEdit(caption, false);
    connect(tick, &QCheckBox::toggled, this, [this] { ShowChange(); });
    return tick;
}

NumberEdit *StyleEditor::MakeNumber(const QString &name, const QString &what)
{
    NumberEdit *field = NarrowNumberEdit(name);
    field->setAccessibleName(what);
    numbers_.emplace_back(field, what);
    connect(field, &QLineEdit::textChanged, this, [this] { ShowChange(); });
    return field;
}

void StyleEditor::AddBar(QBoxLayout *page, AfterSaving after)
{
    auto *bar = new QHBoxLayout;
    bar->setSpacing(14);
    AddButton(bar, "删除(Del)", [this] { Remove(); });
    OnKey(this, Qt::Key_Delete, [this] { Remove(); });
    AddButton(bar, "另存为(F4)", [this] { SaveAs(); });
    bar->addStretch();
    AddMainButton(bar, "保存(F5)", [this, after] { Save(after); });
    AddCancelButton(bar, after == AfterSaving::Close ? "取消(Esc)" : "退出(Esc)");
    page->addLayout(bar);
}

void StyleEditor::ShowStyle()
{
    {
        // Setting a field signals ShowChange; the flag holds back previews of a half-filled style
        // and is reset even when FillFields throws.
        const QScopedValueRollback quiet(filling_, true);
        FillFields();
    }
    shown_ = ReadFields(*this);
    ShowChange();
}

void StyleEditor::ShowChange()
{
    if (!filling_ && WhyNot().isEmpty()) ShowPreview();
}

QString StyleEditor::WhyNot() const
{
    for (const auto &[field, what] : numbers_)
        if (!HoldsNumber(field)) return what + "设置不正确，请检查！";
    return {};
}

void StyleEditor::CheckNumbers() const
{
    if (const QString why = WhyNot(); !why.isEmpty()) throw Error(why);
}

void StyleEditor::Save(AfterSaving after)
{
    CheckNumbers();
    {
        // Built before Store and ShowStyle, while shown_ still holds the old values to compare
        // with.
        const SettingLog log("修改小票格式", ChangesText(shown_, ReadFields(*this), windowTitle() + "：" + Name()));
        Store();
    }
    ShowStyle();
    ShowSuccessBox("小票样式保存成功！");
    if (after == AfterSaving::Close) accept();
}

void StyleEditor::SaveAs()
{
    CheckNumbers();
    const auto name = tfprint_newname([this](const QString &typed) { StoreAs(typed); }).Run();
    if (!name) return;
    // Added but not selected, so the dialog stays on the style that was copied.
    names_->addItem(*name, *name);
    ShowSuccessBox("当前小票样式已经成功保存为新的样式！");
}

void StyleEditor::Remove()
{
    if (IsBuiltIn()) {
        ShowMessageBox("该小票打印格式是系统内置的格式。允许修改设置，但不允许删除！");
    } else if (ShowCautionBox("确定要删除当前的小票打印格式吗？") == BoxAnswer::Confirmed) {
        const SettingLog log("删除小票格式", windowTitle() + "：" + Name());
        Delete();
        names_->removeItem(names_->currentIndex());
        names_->setCurrentIndex(0);
        ShowSuccessBox("小票样式删除成功！");
    }
    // Also reached after a refusal or a declined question, where it replaces unsaved edits with
    // the loaded style.
    ShowStyle();
}
