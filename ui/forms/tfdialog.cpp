/*
 * Builds a message box from a kind and a text. LookOf gives the picture, the buttons and the
 * answer that Enter stands for; the constructor turns each choice into a button that passes its
 * answer to done(), so exec() returns a BoxAnswer as a number. Message measures and shortens the
 * text once, when it is made, and then only paints it.
 */
#include "ui/forms/tfdialog.h"

#include "ui/forms/closing_key.h"
#include "ui/forms/commands.h"
#include "ui/forms/tagged_text.h"
#include "ui/theme/theme.h"
#include "ui/touch/touch_screen.h"

#include <QPainter>

#include <map>

namespace {

constexpr int charactersInLine = 24, leastHeight = 48, mostHeight = 480;
constexpr QSize buttonForFingers{120, 54};

// Draws a marked-up text in the middle of its height.
class Message : public QWidget {
public:
    explicit Message(const QString &text) : text_(MarkNames(text))
    {
        QFont larger = font();
        // A font of 9 points becomes 11, or 12 on a touch screen.
        larger.setPointSizeF(larger.pointSizeF() * (IsTouchScreen() ? 12 : 11) / 9);
        setFont(larger);
        const int textWidth = charactersInLine * fontMetrics().horizontalAdvance("字");
        // Every round measures first and then drops a tenth and one character more: 1000
        // characters become 899, then 809. The extra one keeps the loop moving when fewer than ten
        // are left. Cutting the unmarked text and marking it again means that no tag put in by
        // MarkNames is ever split. height_ ends up as the height of the text that is kept.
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
        // A text 20 high in the least height of 48 starts 14 down.
        painter.translate(0, (height() - height_) / 2);
        DrawTaggedText(painter, text_, width());
    }

private:
    QString text_;
    int height_;
};

// One button: its caption, the answer it gives, a key that presses it, and a style sheet role
// where it needs one.
struct Choice {
    QString caption;
    BoxAnswer result;
    QKeySequence letter;
    QString role = {};
};

// What a kind of box looks like. onEnter names the answer whose button gets the focus, and it must
// be among the choices, or no button is focused here.
struct Look {
    QString picture;
    BoxAnswer onEnter;
    std::vector<Choice> choices;
};

// The tables are built once and live on, so the reference stays valid. A kind without an entry
// makes at() throw, so a new BoxKind needs its line here.
const Look &LookOf(BoxKind kind)
{
    using enum BoxAnswer;
    static const Choice ok{"确定(&O)", Confirmed, Qt::Key_O}, cancel{"取消(&Esc)", Cancelled, Qt::Key_C};
    static const std::vector<Choice> yesNoCancel{
        {"是(&Y)", Confirmed, Qt::Key_Y}, {"否(&N)", No, Qt::Key_N}, {"取消(&C)", Cancelled, Qt::Key_C}};
    static const std::map<BoxKind, Look> looks{
        {BoxKind::Message, {"box-message", Confirmed, {ok}}},
        {BoxKind::Success, {"box-done", Confirmed, {ok}}},
        {BoxKind::Confirm, {"box-question", Confirmed, {{"确认(&Enter)", Confirmed, Qt::Key_O}, cancel}}},
        {BoxKind::YesNoCancel, {"box-question", Confirmed, yesNoCancel}},
        {BoxKind::Unlikely, {"box-question", No, yesNoCancel}},
        {BoxKind::Caution, {"box-question", Cancelled, {{"确认(&Y)", Confirmed, Qt::Key_Y, "irreversible"}, cancel}}},
        {BoxKind::Leave, {"box-question", Cancelled, {{"确认(&Y)", Confirmed, Qt::Key_Y}, cancel}}},
        {BoxKind::LeaveOrLogOut, {"box-question", Cancelled, yesNoCancel}},
    };
    return looks.at(kind);
}

} // namespace

TFdialog::TFdialog(BoxKind kind, const QString &text, const QString &caption)
    : TFbaseform(caption), isQuestion_(IsQuestion(kind))
{
    const Look &look = LookOf(kind);
    setWindowFlag(Qt::WindowStaysOnTopHint);

    auto *picture = new QLabel;
    picture->setPixmap(ThemeIcon(look.picture).pixmap(48, 48));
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
    for (const Choice &choice : look.choices) {
        const auto choose = [this, result = choice.result] { done(int(result)); };
        const bool isOnEnter = choice.result == look.onEnter;
        // Only a confirming button becomes the main button, which F5 presses too. Where Enter
        // means No or Cancelled, the button just gets the focus and TFbaseform::keyPressEvent
        // clicks it; F5 then confirms nothing.
        QPushButton *button = isOnEnter && choice.result == BoxAnswer::Confirmed
                                  ? AddMainButton(buttons, choice.caption, choose)
                                  : AddButton(buttons, choice.caption, choose);
        if (isOnEnter) button->setFocus();
        if (!choice.role.isEmpty()) button->setProperty("role", choice.role);
        if (IsTouchScreen()) button->setMinimumSize(buttonForFingers);
        if (!choice.letter.isEmpty()) PressWith(choice.letter, button);
    }

    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(0, 0, 0, 0);
    all->setSpacing(0);
    // The window follows the size of its content and can't be resized by hand.
    all->setSizeConstraint(QLayout::SetFixedSize);
    all->addWidget(panel);
    all->addLayout(buttons);
}

void TFdialog::showEvent(QShowEvent *event)
{
    TFbaseform::showEvent(event);
    // done() does this whenever a form ends; a question does it on appearing as well.
    if (isQuestion_) ClosingKey::Watch().IgnoreLastKey();
}
