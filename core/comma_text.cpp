/*
 * Turns a list into one comma-separated text and back, quoting just the items that would otherwise
 * be split or misread.
 */
#include "core/comma_text.h"

namespace {

bool IsBlank(QChar c) { return c <= ' '; } // control characters too

} // namespace

QString WriteCommaText(const QStringList &items)
{
    if (items == QStringList("")) return R"("")"; // else it would read as an empty list
    QStringList written;
    for (const QString &item : items) {
        const bool plain = std::none_of(item.begin(), item.end(),
                                        [](QChar c) { return IsBlank(c) || c == ',' || c == '"'; });
        written << (plain ? item : '"' + QString(item).replace('"', R"("")") + '"');
    }
    return written.join(',');
}

QStringList ReadCommaText(const QString &text)
{
    QStringList items;
    qsizetype at = 0;
    const auto here = [&](char c) { return at < text.size() && text[at] == c; };
    const auto skipBlanks = [&] {
        while (at < text.size() && IsBlank(text[at])) ++at;
    };

    skipBlanks();
    bool afterComma = false;
    // A comma promises another item even at the end of the text, so `a,` gives "a" and an empty
    // item.
    while (at < text.size() || afterComma) {
        QString item;
        if (here('"')) {
            // Of a doubled quote the first is skipped and the second kept: `"a""b"` reads as a"b.
            // An item whose closing quote is absent runs to the end of the text.
            for (++at; at < text.size(); ++at) {
                if (here('"')) {
                    ++at;
                    if (!here('"')) break; // a quote that isn't doubled ends it
                }
                item += text[at];
            }
        } else {
            while (at < text.size() && !IsBlank(text[at]) && !here(',')) item += text[at++];
        }
        items << item;
        // The comma is optional here, so `a b` gives two items.
        skipBlanks();
        afterComma = here(',');
        if (afterComma) ++at;
        skipBlanks();
    }
    return items;
}
