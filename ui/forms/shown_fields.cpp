/*
 * Reads what a window shows as captions with their lines, and words the differences between two
 * such readings. FieldReader walks the layouts in order and works on the last entry of `fields`:
 * Begin() opens a new one, Append() adds a field to it, and `isExpected_` tells that its caption
 * still waits for a field. Texts behind a field wait in `between_` until the next field or Begin()
 * settles what they are. ReadFields() drops the entries left without a caption, and ChangesText()
 * matches the rest by caption.
 */
#include "ui/forms/shown_fields.h"

#include "core/system_log.h"
#include "ui/forms/number_field.h"

#include <QAbstractSpinBox>
#include <QCheckBox>
#include <QComboBox>
#include <QFormLayout>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QRadioButton>
#include <QScopedValueRollback>
#include <QScrollArea>
#include <QSplitter>
#include <QStackedWidget>
#include <QTabWidget>
#include <QTextEdit>

#include <map>

namespace {

constexpr char leftOut[] = "leftOutOfLog";
constexpr qsizetype mostLines = 100; // of a list, in one row of the log
constexpr qsizetype longestUnit = 3; // "分钟"; a longer text behind the last field only explains it

const QString yes = "是", no = "否";

// Makes captions comparable: "单 价：" becomes "单价".
QString Plain(QString caption)
{
    caption.removeIf([](QChar letter) { return letter.isSpace(); });
    return caption.endsWith("：") || caption.endsWith(':') ? caption.chopped(1) : caption;
}

bool IsHidden(const QWidget &widget) // by its window; before this is shown, nothing is
{
    // isHidden() is also true for a child not shown yet; the attribute tells that show or hide was
    // called on it.
    return widget.isHidden() && widget.testAttribute(Qt::WA_WState_ExplicitShowHide);
}

// Null for the field column and for a row without a label. `role` starts as the field's, so a null
// `form` isn't touched.
const QLabel *CaptionAt(const QFormLayout *form, int place)
{
    int row = 0;
    QFormLayout::ItemRole role = QFormLayout::FieldRole;
    if (form) form->getItemPosition(place, &row, &role);
    return role == QFormLayout::LabelRole ? qobject_cast<QLabel *>(form->itemAt(place)->widget()) : nullptr;
}

// Goes through a window's layouts. A field belongs to the caption before it, and so does what stands behind it.
class FieldReader {
public:
    FieldReader(const QWidget &window, HiddenFields hidden)
        : heading_(window.windowTitle().isEmpty() ? "内容" : Plain(window.windowTitle())), hidden_(hidden)
    {
        Read(window);
        Begin();
    }

    // Starts with one empty entry, so that `fields.back()` exists before the first Begin().
    ShownFields fields{{}};

private:
    void Read(const QWidget &widget, bool isInLine = false);
    void Read(const QLayout &layout);
    void ReadLabel(const QLabel &label, bool isInLine);
    bool ReadField(const QWidget &widget);
    void ReadLines(const QStringList &lines, const QWidget &list);
    void Begin(const QString &caption = {});
    void Append(const QString &text, const QWidget *field);

    QString heading_; // of the window, group or tab
    const HiddenFields hidden_;
    bool isExpected_ = false; // the field of the last caption
    QString between_;         // what stands behind the last field
};

// Also finishes the entry before: 30 with "分钟" behind it becomes "30分钟". A longer text is dropped,
// and so is a unit behind an empty field.
void FieldReader::Begin(const QString &caption)
{
    if (between_.size() <= longestUnit && !fields.back().lines.isEmpty()) fields.back().lines.front() += between_;
    between_.clear();
    fields.push_back({Plain(caption)});
    isExpected_ = !caption.isEmpty();
}

// Fields under one caption share its first line: 8:00, "至" and 9:00 give "8:00至9:00"; with no text
// between them a space parts them. A field without a caption takes its accessible name, else the
// heading.
void FieldReader::Append(const QString &text, const QWidget *field)
{
    ShownField &shown = fields.back();
    isExpected_ = false;
    if (shown.caption.isEmpty()) shown.caption = Plain(field->accessibleName());
    if (shown.caption.isEmpty()) shown.caption = heading_;
    shown.widgets.push_back(field);
    const QString between = std::exchange(between_, {});
    if (text.isEmpty()) return;
    if (shown.lines.isEmpty()) shown.lines << text;
    else shown.lines.front() += (between.isEmpty() ? " " : between) + text;
}

void FieldReader::Read(const QWidget &widget, bool isInLine)
{
    // Begin() ends the entry before, so its caption doesn't pass to the field behind the part left
    // out.
    if (widget.property(leftOut).toBool()) return Begin();
    if (const auto *label = qobject_cast<const QLabel *>(&widget)) return ReadLabel(*label, isInLine);
    if (ReadField(widget)) return;

    // A group's or tab's heading holds for what is inside and is put back on leaving.
    const QScopedValueRollback above(heading_);
    if (const auto *tabs = qobject_cast<const QTabWidget *>(&widget)) {
        for (int tab = 0; tab < tabs->count(); ++tab) {
            heading_ = Plain(tabs->tabText(tab));
            Read(*tabs->widget(tab));
        }
    } else if (const auto *pages = qobject_cast<const QStackedWidget *>(&widget)) {
        // A page other than the current one counts as hidden.
        for (int page = 0; page < pages->count(); ++page)
            if (hidden_ == HiddenFields::Read || page == pages->currentIndex()) Read(*pages->widget(page));
    } else if (const auto *area = qobject_cast<const QScrollArea *>(&widget)) {
        if (area->widget()) Read(*area->widget());
    } else if (const auto *parts = qobject_cast<const QSplitter *>(&widget)) {
        for (int part = 0; part < parts->count(); ++part) Read(*parts->widget(part));
    } else if (widget.layout()) {
        if (const auto *group = qobject_cast<const QGroupBox *>(&widget)) heading_ = Plain(group->title());
        Read(*widget.layout());
    }
}

// In the field column of a form, a label behind its caption is read as in a line and becomes the
// value.
void FieldReader::Read(const QLayout &layout)
{
    const auto *box = qobject_cast<const QBoxLayout *>(&layout);
    const bool isLine = box && box->direction() == QBoxLayout::LeftToRight;
    const auto *form = qobject_cast<const QFormLayout *>(&layout);
    for (int place = 0; place < layout.count(); ++place) {
        QLayoutItem *item = layout.itemAt(place);
        // Down a column each item gets its own entry, unless a caption waits for it; along a line
        // the items share one.
        if (!isLine && !isExpected_) Begin();
        if (item->layout()) Read(*item->layout());
        else if (!item->widget() || (hidden_ == HiddenFields::LeftOut && IsHidden(*item->widget()))) continue;
        else if (const QLabel *caption = CaptionAt(form, place)) Begin(caption->text());
        else Read(*item->widget(), isLine || (form && isExpected_));
    }
    // A caption at the end of a line doesn't reach into the next row.
    if (isLine) isExpected_ = false;
}

// In a line the first text, or one ending in "：", is a caption; elsewhere it takes a buddy, and
// other labels are passed over. A further text in a line waits behind its field, or is itself the
// value where no field has come.
void FieldReader::ReadLabel(const QLabel &label, bool isInLine)
{
    const QString text = label.text();
    const ShownField &last = fields.back();
    const bool isFirst = last.caption.isEmpty() && last.lines.isEmpty();
    const bool isCaption = isInLine ? isFirst || text.endsWith("：") : label.buddy() != nullptr;
    if (isCaption) Begin(text);
    else if (isInLine && !last.widgets.empty()) between_ += text;
    else if (isInLine) fields.back().lines = {text}; // a fact
}

// A list shares its entry with no other field: it takes a waiting caption or opens an entry, and
// closes it behind itself. Append() settles the caption before the lines go in.
void FieldReader::ReadLines(const QStringList &lines, const QWidget &list)
{
    if (!isExpected_) Begin();
    Append({}, &list);
    fields.back().lines = lines;
    fields.back().isList = true;
    Begin();
}

// False sends Read() on into the widget's layout. A NumberField is a QLineEdit too, so it must be
// tested first: its usual text keeps 34 typed over 34.00 from looking like a change.
bool FieldReader::ReadField(const QWidget &widget)
{
    if (const auto *list = dynamic_cast<const HoldsLines *>(&widget)) {
        ReadLines(list->Lines(), widget);
    } else if (const auto *tick = qobject_cast<const QCheckBox *>(&widget)) {
        Begin(tick->text());
        Append(tick->isChecked() ? yes : no, tick);
    } else if (const auto *choice = qobject_cast<const QRadioButton *>(&widget)) {
        // In a row of radio buttons, the chosen one alone adds text.
        Append(choice->isChecked() ? choice->text() : QString(), choice);
    } else if (const auto *number = dynamic_cast<const NumberField *>(&widget)) {
        Append(number->UsualText(), number);
    } else if (const auto *line = qobject_cast<const QLineEdit *>(&widget)) {
        // Such a text goes into `secret` and not into the lines, which are written out.
        const bool isSecret = line->echoMode() != QLineEdit::Normal;
        Append(isSecret ? QString() : line->text().trimmed(), line);
        if (isSecret) {
            ShownField &shown = fields.back();
            shown.secret = line->text().trimmed();
            if (!line->accessibleName().isEmpty()) shown.caption = line->accessibleName(); // "密码" doesn't say of what
            Begin();
        }
    } else if (const auto *one = qobject_cast<const QComboBox *>(&widget)) {
        Append(one->isEnabled() ? one->currentText().trimmed() : QString(), one); // else it doesn't apply
    } else if (const auto *time = qobject_cast<const QAbstractSpinBox *>(&widget)) {
        Append(time->isEnabled() ? time->text() : QString(), time);
    } else if (const auto *memo = qobject_cast<const QPlainTextEdit *>(&widget)) {
        // Read-only text is passed over, yet counts as dealt with.
        if (!memo->isReadOnly()) Append(memo->toPlainText().simplified(), memo);
    } else if (const auto *page = qobject_cast<const QTextEdit *>(&widget)) {
        if (!page->isReadOnly()) ReadLines(page->toPlainText().split('\n', Qt::SkipEmptyParts), *page);
    } else {
        return false;
    }
    return true;
}

// Equal lines are counted: A, A, B without one A leaves A, B.
QStringList Without(const QStringList &lines, const QStringList &others)
{
    std::map<QString, int> left;
    for (const QString &line : others) ++left[line];
    QStringList rest;
    for (const QString &line : lines)
        if (left[line]-- <= 0) rest << line;
    return rest;
}

// 130 lines give the first 100 and "等130项", the total.
QString Joined(const QStringList &lines)
{
    return lines.mid(0, mostLines).join("、") +
           (lines.size() > mostLines ? "等" + QString::number(lines.size()) + "项" : QString());
}

} // namespace

ShownFields ReadFields(const QWidget &window, HiddenFields hidden)
{
    ShownFields fields = FieldReader(window, hidden).fields;
    std::erase_if(fields, [](const ShownField &field) { return field.caption.isEmpty(); });
    return fields;
}

void LeaveOutOfLog(QWidget &part) { part.setProperty(leftOut, true); }

QString ChangesText(const ShownFields &before, const ShownFields &now, const QString &what)
{
    // Entries without widgets hold only text from labels, so they don't count as changes.
    const auto linesOf = [](const ShownFields &fields, const QString &caption) {
        QStringList lines;
        for (const ShownField &field : fields)
            if (field.caption == caption && !field.widgets.empty()) lines << field.lines;
        return lines;
    };
    // Today's captions come first, then those that have gone. Each is told once, with the lines of
    // all its entries together.
    ShownFields all = now;
    all.insert(all.end(), before.begin(), before.end());
    QString text;
    QStringList told;
    for (const ShownField &field : all) {
        if (told.contains(field.caption)) continue;
        told << field.caption;
        const QStringList was = linesOf(before, field.caption), is = linesOf(now, field.caption);
        if (const auto old = std::ranges::find(before, field.caption, &ShownField::caption); old != before.end())
            text += SecretChangeText(field.caption, old->secret, field.secret);
        const QString gone = Joined(Without(was, is)), added = Joined(Without(is, was));
        // A list that only grew or only shrank says so: A, B to A, B, C gives "增加C". Otherwise the
        // old and new lines go to the other ChangesText() as a pair.
        if (field.isList && gone.isEmpty() != added.isEmpty())
            text += "，" + field.caption + (gone.isEmpty() ? "：增加" + added : "：删除" + gone);
        else text += ::ChangesText({{field.caption, gone, added}});
    }
    // Without a change the result is empty, so `what` doesn't stand alone.
    return text.isEmpty() ? QString() : what + text;
}

QString AllText(const ShownFields &fields)
{
    QString text;
    // Empty fields and boxes without a tick are left out, as is any field whose only line is "否".
    for (const ShownField &field : fields)
        if (!field.lines.isEmpty() && field.lines != QStringList{no})
            text += "，" + field.caption + "：" + Joined(field.lines);
    return text;
}
