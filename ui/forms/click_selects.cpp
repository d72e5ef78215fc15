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
        if (type == QEvent::MouseButtonRelease && !Text().hasSelectedText())
            field_.setSelectedSection(field_.currentSection());
        if (type != QEvent::KeyPress || watched != &field_) return false;
        const QString key = static_cast<QKeyEvent *>(event)->text();
        return IsSeparatorAfterTheStep(key) || TakesAsTime(key);
    }

private:
    // The last digit of a part leads on to the next one. The "-" typed after it would skip that.
    bool IsSeparatorAfterTheStep(const QString &key)
    {
        const bool isSeparator = key.size() == 1 && key[0].isPrint() && !key[0].isLetterOrNumber();
        if (!isSeparator || typed_.isEmpty() || field_.currentSection() == typedInto_) return false;
        typed_.clear();
        return true;
    }

    // Who clicked on the minutes and types on after two digits means the whole time: "2358".
    bool TakesAsTime(const QString &key)
    {
        if (key.size() != 1 || key[0] < u'0' || key[0] > u'9') {
            typed_.clear();
            return false;
        }
        if (Text().selectedText() == Text().text())
            field_.setSelectedSection(field_.sectionAt(0)); // else the digit would be refused
        if (typed_.isEmpty()) beginsInMinutes_ = field_.currentSection() == QDateTimeEdit::MinuteSection;
        typedInto_ = field_.currentSection();
        typed_ += key;
        constexpr int ofHours = 2, ofAll = 4;
        if (!beginsInMinutes_ || typed_.size() <= ofHours) return false;
        const QTime time(typed_.first(ofHours).toInt(), typed_.sliced(ofHours).toInt());
        if (typed_.size() >= ofAll) typed_.clear();
        if (time.isValid()) field_.setTime(time);
        return time.isValid();
    }

    QLineEdit &Text() const { return *field_.findChild<QLineEdit *>(); }

    QString typed_; // digits in a row
    bool beginsInMinutes_ = false;
    QDateTimeEdit::Section typedInto_ = QDateTimeEdit::NoSection; // the last of them
    QDateTimeEdit &field_;
};

} // namespace

void SelectTextOnClick(QLineEdit &field) { new ClickedText(field); }

void SelectClickedSection(QDateTimeEdit &field) { new ClickedSection(field); }
