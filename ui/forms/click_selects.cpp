#include "ui/forms/click_selects.h"

#include <QDateTimeEdit>
#include <QEvent>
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
        if (event->type() != QEvent::MouseButtonRelease) return false;
        if (isFresh_ && !field_.hasSelectedText()) field_.selectAll();
        isFresh_ = false;
        return false;
    }

private:
    QLineEdit &field_;
    bool isFresh_ = false;
};

class ClickedSection : public QObject {
public:
    explicit ClickedSection(QDateTimeEdit &field) : QObject(&field), field_(field) { Text().installEventFilter(this); }

protected:
    bool eventFilter(QObject *, QEvent *event) override
    {
        if (event->type() == QEvent::MouseButtonRelease && !Text().hasSelectedText()) field_.setSelectedSection(field_.currentSection());
        return false;
    }

private:
    QLineEdit &Text() const { return *field_.findChild<QLineEdit *>(); }

    QDateTimeEdit &field_;
};

} // namespace

void SelectTextOnClick(QLineEdit &field) { new ClickedText(field); }

void SelectClickedSection(QDateTimeEdit &field) { new ClickedSection(field); }
