#include "ui/forms/click_selects.h"

#include <QDateTimeEdit>
#include <QKeyEvent>
#include <QLineEdit>

namespace {

class ClickedText : public QObject {
public:
    explicit ClickedText(QLineEdit &field) : QObject(&field), field_(field) { field.installEventFilter(this); }

protected:
    bool eventFilter(QObject *, QEvent *event) override
    {
        if (event->type() == QEvent::FocusIn) isFresh_ = true;
        if (event->type() == QEvent::KeyPress) isFresh_ = false;
        if (event->type() == QEvent::MouseButtonDblClick) { // else it would choose the digits before the point
            isDoubled_ = true;
            return true;
        }
        if (event->type() != QEvent::MouseButtonRelease) return false;
        if (isDoubled_ || (isFresh_ && !field_.hasSelectedText())) field_.selectAll();
        isFresh_ = isDoubled_ = false;
        return false;
    }

private:
    QLineEdit &field_;
    bool isFresh_ = false, isDoubled_ = false;
};

class ClickedSection : public QObject {
public:
    explicit ClickedSection(QDateTimeEdit &field) : QObject(&field), field_(field)
    {
        Text().installEventFilter(this);
        field.installEventFilter(this);
    }

protected:
    bool eventFilter(QObject *watched, QEvent *event) override
    {
        const QEvent::Type type = event->type();
        if (type == QEvent::MouseButtonPress || type == QEvent::FocusIn) typed_.clear();
        if (type == QEvent::FocusIn && watched == &field_ && !Text().hasSelectedText() &&
            static_cast<QFocusEvent *>(event)->reason() != Qt::MouseFocusReason)
            field_.setSelectedSection(field_.sectionAt(0)); // a box was closed: digits behind the text would be refused
        if (type == QEvent::MouseButtonRelease && !Text().hasSelectedText())
            field_.setSelectedSection(field_.currentSection());
        if (type != QEvent::KeyPress || watched != &field_) return false;
        const auto *press = static_cast<QKeyEvent *>(event);
        if (press->key() == Qt::Key_Shift) return false; // the colon needs it
        if (press->modifiers() == Qt::NoModifier && (press->key() == Qt::Key_Left || press->key() == Qt::Key_Right))
            return GoOn(press->key() == Qt::Key_Left ? -1 : 1);
        const QString key = press->text();
        return TakesSeparator(key) || TakesAsTime(key);
    }

private:
    // The arrows lead from part to part: between two digits the next one would be refused.
    bool GoOn(int parts)
    {
        const int part = field_.currentSectionIndex() + (parts > 0 && HasLedOn() ? 0 : parts);
        typed_.clear();
        field_.setSelectedSection(field_.sectionAt(std::clamp(part, 0, field_.sectionCount() - 1)));
        return true;
    }

    // The last digit of a part leads on to the next one.
    bool HasLedOn() const { return !typed_.isEmpty() && field_.currentSection() != typedInto_; }

    bool TakesSeparator(const QString &key)
    {
        const bool isSeparator = key.size() == 1 && key[0].isPrint() && !key[0].isLetterOrNumber();
        if (!isSeparator || typed_.isEmpty()) return false;
        const bool isMidnight = typed_ == "24" && IsOfTime();
        const QTime hour(isMidnight ? 0 : typed_.toInt(), 0);
        // Who clicked on the minutes and types a colon has typed the hour.
        const bool wasHour = isMidnight ||
                             (typed_.size() <= ofHour && beganIn_ == QDateTimeEdit::MinuteSection && hour.isValid());
        const bool isAfterTheStep = HasLedOn(); // a "-" would skip that part
        if (wasHour) Take(hour);
        if (wasHour || isAfterTheStep) typed_.clear();
        return wasHour || isAfterTheStep;
    }

    // Who types on after two digits means the whole time, whatever part of it he has clicked on: "2358", "730".
    bool TakesAsTime(const QString &key)
    {
        if (key.size() != 1 || key[0] < u'0' || key[0] > u'9') {
            typed_.clear();
            return false;
        }
        if (Text().selectedText() == Text().text())
            field_.setSelectedSection(field_.sectionAt(0)); // else the digit would be refused
        if (typed_.isEmpty()) beganIn_ = field_.currentSection();
        typedInto_ = field_.currentSection();
        typed_ += key;
        if (!IsOfTime() || typed_.size() <= ofHour) return false;
        const bool isMidnight = typed_ == "2400";
        const int digitsOfHour = isMidnight || QTime(typed_.first(ofHour).toInt(), 0).isValid() ? ofHour : 1;
        const QTime time(isMidnight ? 0 : typed_.first(digitsOfHour).toInt(), typed_.sliced(digitsOfHour).toInt());
        if (time.isValid()) Take(time);
        if (typed_.size() >= digitsOfHour + ofMinutes && typed_ != "240") typed_.clear();
        return time.isValid();
    }

    bool IsOfTime() const { return beganIn_ == QDateTimeEdit::HourSection || beganIn_ == QDateTimeEdit::MinuteSection; }

    void Take(const QTime &time)
    {
        field_.setTime(time);
        field_.setSelectedSection(QDateTimeEdit::MinuteSection); // the next digits replace them
    }

    QLineEdit &Text() const { return *field_.findChild<QLineEdit *>(); }

    static constexpr int ofHour = 2, ofMinutes = 2; // digits
    QString typed_;                                 // digits in a row
    QDateTimeEdit::Section beganIn_ = QDateTimeEdit::NoSection;
    QDateTimeEdit::Section typedInto_ = QDateTimeEdit::NoSection; // the last of them
    QDateTimeEdit &field_;
};

} // namespace

void SelectTextOnClick(QLineEdit &field) { new ClickedText(field); }

void SelectClickedSection(QDateTimeEdit &field) { new ClickedSection(field); }
