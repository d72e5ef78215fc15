/*
 * Shows text from data in a label that limits its own size and adapts what it paints to the room
 * it gets. Fitting and FittingFont work out the text and font for the present width, and
 * paintEvent takes over from QLabel only when one of them or the colours differ from the label's
 * own. The tooltip asks Fitting too, so it appears just where the painted text differs from the
 * real one.
 */
#include "ui/forms/shown_text.h"

#include "ui/theme/palette.h"

#include <QHelpEvent>
#include <QPainter>
#include <QRegularExpression>
#include <QStyle>
#include <QToolTip>

namespace {

// In Chinese characters.
constexpr int mostAskedFor = 44, leastShown = 8;

// Red is an amount that is due; 0 isn't.
QPalette ColoursOf(const QLabel &label)
{
    // "0", "0.00" and "0.00元" match and lose the alarm colour; "0.50" keeps it.
    static const QRegularExpression nothing("^0(\\.0+)? ?元?$");
    QPalette colours = label.palette();
    if (colours.color(label.foregroundRole()) == Colour::Alarm && nothing.match(label.text()).hasMatch())
        colours.setColor(label.foregroundRole(), Colour::Text);
    return colours;
}

} // namespace

ShownText::ShownText(const QString &text, const QString &role)
{
    setTextFormat(Qt::PlainText);
    setText(text);
    if (!role.isEmpty()) setProperty("role", role);
}

QSize ShownText::Limited(QSize size, int characters) const
{
    // The limit is counted in widths of one Chinese character: at 14 pixels each, 44 characters
    // allow 616.
    size.setWidth(std::min(size.width(), characters * fontMetrics().horizontalAdvance(u'字')));
    // Without word wrap, line breaks are painted as spaces, so a text with one break needs only
    // half of the height QLabel asks for.
    if (!wordWrap()) size.rheight() /= int(text().count('\n')) + 1;
    return size;
}

QSize ShownText::sizeHint() const { return Limited(QLabel::sizeHint(), mostAskedFor); }

QSize ShownText::minimumSizeHint() const { return Limited(QLabel::minimumSizeHint(), leastShown); }

bool ShownText::IsNumber() const
{
    static const QRegularExpression number("^-?[\\d.]{1,14}元?$");
    return number.match(text()).hasMatch();
}

QFont ShownText::FittingFont() const
{
    const int room = contentsRect().width(), wanted = fontMetrics().horizontalAdvance(text());
    QFont font = this->font();
    // Shrinks in proportion: 24 pixels high, 120 wanted and 80 there gives 16. QFont takes no
    // pixel size below 1.
    if (IsNumber() && wanted > room) font.setPixelSize(std::max(1, QFontInfo(font).pixelSize() * room / wanted));
    return font;
}

QString ShownText::Fitting() const
{
    if (wordWrap() || IsNumber()) return text();
    const QString line = text().replace('\n', ' ');
    const int room = contentsRect().width();
    return fontMetrics().horizontalAdvance(line) <= room ? line : fontMetrics().elidedText(line, Qt::ElideRight, room);
}

bool ShownText::event(QEvent *event)
{
    if (event->type() != QEvent::ToolTip || Fitting() == text()) return QLabel::event(event);
    QToolTip::showText(static_cast<QHelpEvent *>(event)->globalPos(), PlainTip(text()), this);
    return true;
}

void ShownText::paintEvent(QPaintEvent *event)
{
    const QString fitting = Fitting();
    const QFont fittingFont = FittingFont();
    const QPalette colours = ColoursOf(*this);
    if (fitting == text() && fittingFont == font() && colours == palette()) return QLabel::paintEvent(event);
    QPainter painter(this);
    // QLabel's own painting is skipped from here on, so its frame has to be drawn too.
    drawFrame(&painter);
    painter.setFont(fittingFont);
    style()->drawItemText(&painter, contentsRect(), int(alignment()), colours, isEnabled(), fitting, foregroundRole());
}

QString PlainTip(const QString &text)
{
    constexpr int longest = 500;
    // It is cut before escaping, so that no entity such as "&lt;" is split.
    return text.isEmpty() ? text : "<p style='white-space:pre-wrap'>" + text.left(longest).toHtmlEscaped() + "</p>";
}
