#include "ui/forms/clicked_section.h"

#include <QDateTimeEdit>
#include <QEvent>
#include <QLineEdit>

namespace {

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

void SelectClickedSection(QDateTimeEdit &field) { new ClickedSection(field); }
