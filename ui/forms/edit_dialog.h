#pragma once

#include "core/gbk_text.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/shown_fields.h"
#include "ui/forms/tfbaseform.h"

#include <map>
#include <optional>

class QGroupBox;
class QHBoxLayout;
class QVBoxLayout;

// A small dialog for one row: fields, the checks in their order, and what it writes.
// It writes while it is still open, so a failure loses no typing. The system log says which of its fields were changed.
class EditDialog : public TFbaseform {
public:
    EditDialog(const QString &title, const QString &group, const QString &mainButton = "确定(F5)",
               const QString &cancelButton = "取消(Esc)");

    // The key of the row to stand on, the last one saved; nothing when none was.
    std::optional<QString> Run();
    QString Key() const { return key_; } // where it is part of another window and never runs by itself

protected:
    // Enter and Down go on from field to field, Up goes back; a remark keeps these keys.
    // A dialog that says no to this before it adds its fields leaves the keys to them, and Enter doesn't save it
    // either.
    void SetFieldKeys(bool walk);
    template <class Field> Field *AddField(const QString &caption, Field *field)
    {
        PlaceField(caption, field);
        return field;
    }
    // In one line with texts: "每 3 分钟 5 元".
    template <class Field> Field *AddFieldBeside(QWidget *field, Field *next)
    {
        PlaceBeside(field, next);
        return next;
    }
    // Such as "+" behind a list.
    QPushButton *AddButtonBeside(QWidget *field, const QString &caption, std::function<void()> action);
    void AddTextBeside(QWidget *field, const QString &text); // a unit, "元"
    void AddNote(const QString &text);
    void CannotBeUndone(); // the main button is red, and Enter leaves the dialog
    void SetCaption(QWidget *field, const QString &caption);
    void SetShown(QWidget *field, bool isShown); // with its caption and all that stands beside it
    void AddWide(QWidget *widget);               // a list or tabs, over the whole width
    void AddBelow(QWidget *widget);              // the same, outside of every group
    QGroupBox *AddGroup(const QString &caption); // the fields from here on stand in a group of their own
    void NextColumn();                           // the fields from here on stand at the right of those before
    QHBoxLayout &Bar() { return *bar_; }         // left of the main button there is room for more

    // Must hold when the main button is pressed; else the text is shown and the field gets the focus.
    // Without a text, `holds` itself has told the operator.
    void Check(QWidget *field, std::function<bool()> holds, const QString &text = {});
    template <class Field> void Required(Field *field, const QString &text)
    {
        if constexpr (std::is_base_of_v<TextEdit, Field>) names_.push_back(field);
        Check(
            field, [field] { return !field->Value().isEmpty(); }, text);
    }
    template <class Field> void MustBeNumber(Field *field, const QString &text) // or empty, which counts as 0
    {
        Check(
            field, [field] { return field->IsNumber(); }, text);
    }
    // Or it is saved like that after all: the operator is asked.
    void Ask(QWidget *field, std::function<bool()> holds, const QString &question);
    template <class Field> void AskIfNotPrintable(Field *field) // a receipt printer would print "?" for some of it
    {
        Ask(
            field, [field] { return IsGbk(field->Value()); },
            "其中有小票打印机打不出的字，小票上会印成“?”。<br>仍然这样保存吗？");
    }
    // What can't be meant, in words; an empty text says that it can be. All of it is one question, and Enter says no.
    struct Unlikely {
        QWidget *field;
        QString text;
    };
    void AskUnlikely(std::function<std::vector<Unlikely>()> find);
    void OnSave(std::function<QString()> save); // gives the row's key
    // `read` gives the row as the fields show it: now, before anybody types, and when it is saved. Only what differs is
    // written.
    template <class Setup, class Read> void SaveTo(Setup &setup, Read read)
    {
        OnSave([&setup, read, before = read()] { return setup.Save(read(), before); });
    }
    // For what is no setting, and for rules that tell the system log more than these fields do.
    void LeaveLogToRule() { isToldByRule_ = true; }
    // A box: while it is ticked, the dialog stays open after saving, and `next` makes its fields ready for another new
    // row.
    void OfferMore(const QString &caption, std::function<void()> next);

    void Save(); // what the main button does

    bool HasTyping() const override { return isVisible() && Contents() != shown_; }
    void showEvent(QShowEvent *event) override;

private:
    QVariantList Contents() const; // of its fields
    void PlaceField(const QString &caption, QWidget *field);
    void PlaceBeside(QWidget *field, QWidget *next);
    void LeadKeysTo(QWidget *field);
    QLabel *CaptionOf(QWidget *field);
    bool TakeWhatIsTyped();
    bool HoldsNoWrongMinus();
    void AddKeypad();
    void Remember(); // what it shows
    QString KindInLog() const;
    QString TextForLog() const;
    bool IsOfNewRow() const; // it had no name yet
    bool IsName(const ShownField &field) const;

    struct Condition {
        QWidget *field;
        std::function<bool()> holds;
        QString text;
        bool mayBeConfirmed;
    };
    std::vector<Condition> conditions_;
    std::function<QString()> save_;
    std::function<void()> next_;
    TickEdit *more_ = nullptr;
    QString key_;
    bool fieldKeys_ = true;

    QVBoxLayout *groups_;
    QHBoxLayout *sides_, *columns_ = nullptr, *bar_;
    QGridLayout *rows_ = nullptr;
    std::map<QWidget *, QHBoxLayout *> lines_; // what stands behind a field is added to its line
    std::vector<QWidget *> fields_;            // that take keys, in their order
    std::vector<QWidget *> names_;             // those that name the row
    bool isOpened_ = false;
    QVariantList shown_;      // what they held before anybody typed
    ShownFields shownFields_; // the same as it is read
    bool isToldByRule_ = false;
    QPushButton *main_, *cancel_;
};
