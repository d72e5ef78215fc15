#include "ui/forms/tfdialog.h"

#include "ui/forms/closing_key.h"
#include "ui/forms/commands.h"
#include "ui/forms/tagged_text.h"
#include "ui/theme/theme.h"
#include "ui/touch/touch_screen.h"

#include <QPainter>
#include <QRegularExpression>

#include <map>

namespace {

constexpr int textWidth = 400, leastHeight = 48, mostHeight = 480;
constexpr QSize buttonForFingers{120, 54};

// Draws a marked-up text in the middle of its height.
class Message : public QWidget {
public:
    explicit Message(const QString &text) : text_(MarkNames(text))
    {
        QFont larger = font();
        larger.setPointSizeF(larger.pointSizeF() * (IsTouchScreen() ? 12 : 11) / 9);
        setFont(larger);
        for (QString kept = text; (height_ = TaggedTextHeight(text_, font(), textWidth)) > mostHeight;) {
            kept.chop(kept.size() / 10 + 1); // its buttons must stay on the screen
            text_ = MarkNames(kept) + "…";
        }
        setFixedSize(textWidth, std::max(height_, leastHeight));
    }

protected:
    void paintEvent(QPaintEvent *) override
    {
        QPainter painter(this);
        painter.translate(0, (height() - height_) / 2);
        DrawTaggedText(painter, text_, width());
    }

private:
    QString text_;
    int height_;
};

struct Choice {
    QString caption;
    BoxAnswer result;
    QKeySequence letter;
};

const std::vector<Choice> &ChoicesOf(BoxKind kind)
{
    using enum BoxAnswer;
    static const std::map<BoxKind, std::vector<Choice>> choices{
        {BoxKind::Message, {{"确定(&O)", Confirmed, Qt::Key_O}}},
        {BoxKind::Confirm, {{"确认(&Enter)", Confirmed, Qt::Key_O}, {"取消(&Esc)", Cancelled, Qt::Key_C}}},
        {BoxKind::Caution, {{"确认(&Y)", Confirmed, Qt::Key_Y}, {"取消(&Esc)", Cancelled, Qt::Key_C}}},
        {BoxKind::YesNoCancel,
         {{"是(&Y)", Confirmed, Qt::Key_Y}, {"否(&N)", No, Qt::Key_N}, {"取消(&C)", Cancelled, Qt::Key_C}}},
    };
    return choices.at(kind);
}

QString PictureOf(BoxKind kind, const QString &text)
{
    static const QRegularExpression tellsSuccess("(成功|完成|完毕)(！?$|，(?!但))");
    if (kind != BoxKind::Message) return "box-question";
    return text.contains(tellsSuccess) ? "box-done" : "box-message";
}

} // namespace

TFdialog::TFdialog(BoxKind kind, const QString &text, const QString &caption, bool enterCancels)
    : TFbaseform(caption), isQuestion_(kind != BoxKind::Message)
{
    setWindowFlag(Qt::WindowStaysOnTopHint);

    auto *picture = new QLabel;
    picture->setPixmap(ThemeIcon(PictureOf(kind, text)).pixmap(48, 48));
    auto *panel = new QWidget;
    panel->setProperty("role", "surface");
    auto *content = new QHBoxLayout(panel);
    content->setContentsMargins(24, 30, 24, 30);
    content->setSpacing(20);
    content->addWidget(picture, 0, Qt::AlignTop);
    content->addWidget(new Message(text));

    auto *buttons = new QHBoxLayout;
    buttons->setContentsMargins(24, 12, 24, 12);
    buttons->setSpacing(14);
    buttons->addStretch();
    for (const Choice &choice : ChoicesOf(enterCancels && kind == BoxKind::Confirm ? BoxKind::Caution : kind)) {
        const auto choose = [this, result = choice.result] { done(int(result)); };
        const bool confirms = choice.result == BoxAnswer::Confirmed;
        QPushButton *button = confirms && !enterCancels ? AddMainButton(buttons, choice.caption, choose)
                                                        : AddButton(buttons, choice.caption, choose);
        if (kind == BoxKind::Caution && confirms) button->setProperty("role", "irreversible");
        if (enterCancels && choice.result == BoxAnswer::Cancelled) button->setFocus();
        if (IsTouchScreen()) button->setMinimumSize(buttonForFingers);
        if (!choice.letter.isEmpty()) PressWith(choice.letter, button);
    }

    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(0, 0, 0, 0);
    all->setSpacing(0);
    all->setSizeConstraint(QLayout::SetFixedSize);
    all->addWidget(panel);
    all->addLayout(buttons);
}

void TFdialog::showEvent(QShowEvent *event)
{
    TFbaseform::showEvent(event);
    if (isQuestion_) ClosingKey::Watch().IgnoreLastKey();
}
