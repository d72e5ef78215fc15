/*
 * Shows lines of help in a read-only panel that takes no focus, with the headings in one colour
 * and the rest in another.
 */
#include "screens/front/setup_help.h"

#include "ui/theme/palette.h"

SetupHelp::SetupHelp()
{
    setReadOnly(true);
    setFocusPolicy(Qt::NoFocus);
    setFixedWidth(210);
}

void SetupHelp::ShowLines(const QStringList &lines)
{
    clear();
    if (lines.isEmpty()) return;
    QTextCursor text = textCursor();
    const auto add = [&](const QString &line, const QColor &colour) {
        QTextCharFormat format;
        format.setForeground(colour);
        text.insertText(line + '\n', format);
    };
    // `add` ends each line itself, so the extra break leaves an empty line below the heading.
    add(lines.first() + '\n', Colour::Alarm);
    for (const QString &line : lines.mid(1)) {
        // Trimmed, so an indented hint heading is recognised too; it gets an empty line above and
        // below.
        const bool isHint = line.trimmed() == "操作提示：";
        add(isHint ? '\n' + line + '\n' : line, isHint ? Colour::Alarm : Colour::Title);
    }
    moveCursor(QTextCursor::Start); // the text shows where the cursor is
}
