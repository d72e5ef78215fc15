/*
 * Cuts a tagged text into runs of one style and colour, then lays them out to be drawn or
 * measured. Lines joins the runs of RunsOf into one string again and keeps their looks as format
 * ranges. Drawing and measuring both build such a Lines anew, so the height fits the drawing only
 * if font and width are the same in both calls.
 */
#include "ui/forms/tagged_text.h"

#include "ui/theme/palette.h"

#include <QPainter>
#include <QTextLayout>

#include <map>

namespace {

constexpr int lineGap = 4;

// A tag in upper case changes how the text goes on.
void Apply(const QString &tag, TextRun &next)
{
    // A run has one style, so "<B><I>" ends up italic only. "</F>" leaves the colour alone, and
    // "</C>" goes back to the title colour, not to the colour before.
    static const std::map<QString, TextRun::Style> styles{
        {"<B>", TextRun::Bold}, {"<I>", TextRun::Italic}, {"<U>", TextRun::Underlined}, {"</F>", TextRun::Plain}};
    static const std::map<QString, QColor> colours{{"<RED>", Colour::Alarm},       {"<YELLOW>", Colour::TextYellow},
                                                   {"<BLUE>", Colour::TextBlue},   {"<GREEN>", Colour::TextGreen},
                                                   {"<BLACK>", Colour::TextBlack}, {"<MAROON>", Colour::TextMaroon},
                                                   {"</C>", Colour::Title}};
    if (const auto style = styles.find(tag); style != styles.end()) next.style = style->second;
    if (const auto colour = colours.find(tag); colour != colours.end()) next.colour = colour->second;
    // The break begins the next run: "a<BR>b" gives "a" and "\nb".
    if (tag == "<BR>") next.text = '\n';
}

// The text laid out in lines of this width, and their height.
struct Lines {
    Lines(const QString &tagged, const QFont &font, int width)
    {
        QString text;
        QList<QTextLayout::FormatRange> formats;
        for (const TextRun &run : RunsOf(tagged)) {
            QTextCharFormat format;
            format.setForeground(run.colour);
            if (run.style == TextRun::Bold) format.setFontWeight(QFont::Bold);
            format.setFontItalic(run.style == TextRun::Italic);
            format.setFontUnderline(run.style == TextRun::Underlined);
            // The range starts where the joined text ends so far, so it must be added before the
            // run's text is.
            formats.append({int(text.size()), int(run.text.size()), format});
            text += run.text;
        }
        // QTextLayout breaks lines at this character, not at "\n". One character replaces one, so
        // the ranges still fit.
        text.replace('\n', QChar::LineSeparator);

        layout.setFont(font);
        layout.setText(text);
        layout.setFormats(formats);
        QTextOption wrap;
        wrap.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
        layout.setTextOption(wrap);
        layout.beginLayout();
        for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
            line.setLineWidth(width);
            line.setPosition({0, height});
            // The gap follows the last line too: three lines of 20 make 72.
            height += line.height() + lineGap;
        }
        layout.endLayout();
    }

    QTextLayout layout;
    qreal height = 0;
};

} // namespace

std::vector<TextRun> RunsOf(const QString &tagged)
{
    std::vector<TextRun> runs;
    TextRun next{.colour = Colour::Title};
    const auto finish = [&] {
        if (!next.text.isEmpty()) runs.push_back(next);
        next.text.clear();
    };
    for (qsizetype from = 0; from < tagged.size();) {
        const qsizetype open = tagged.indexOf('<', from), close = open < 0 ? -1 : tagged.indexOf('>', open);
        // Without a closing ">" the rest is taken as it stands, so "a<b" stays whole, whereas
        // "a<x>b" loses its "<x>".
        next.text += tagged.mid(from, close < 0 ? -1 : open - from);
        finish();
        if (close < 0) break;
        Apply(tagged.mid(open, close - open + 1).toUpper(), next);
        from = close + 1;
    }
    // A tag at the very end can leave something pending: the line break of "a<BR>".
    finish();
    return runs;
}

QString MarkNames(const QString &text)
{
    QString marked = text;
    // "[A]" becomes "[<RED>A</C>]": the brackets stay outside the red.
    return marked.replace('[', "[<RED>").replace(']', "</C>]");
}

int DrawTaggedText(QPainter &painter, const QString &text, int width)
{
    const Lines lines(text, painter.font(), width);
    lines.layout.draw(&painter, {0, 0});
    return lines.layout.lineCount();
}

int TaggedTextHeight(const QString &text, const QFont &font, int width)
{
    return qCeil(Lines(text, font, width).height);
}
