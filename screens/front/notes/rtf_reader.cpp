/*
 * Reads RTF byte by byte into a document. Read splits the input into braces, control words and
 * plain bytes. An opening brace copies the state of the group around it and a closing brace drops
 * it, so a format ends with its group. Text passes through TakeText to the group's target: the
 * document, the table of fonts, that of colours, or nowhere. Document text gathers in `run_`, and
 * Flush has to insert it before the format or the group changes.
 */
#include "screens/front/notes/rtf_reader.h"

#include <QStringDecoder>
#include <QTextCursor>

#include <map>

namespace {

// RTF counts sizes in half points, so this is 200 points.
constexpr int largestHalfPoints = 400;

class RtfReader {
public:
    RtfReader(const QByteArray &rtf, QTextDocument &document) : rtf_(rtf), cursor_(&document) {}

    bool Read();

private:
    enum class Target { Text, Fonts, Colours, Nowhere };
    struct Group {
        Target target = Target::Text;
        QTextCharFormat format = {};
        int substitutes = 1; // characters behind a \u that stand for it in older programs
    };

    // The zero at the end is neither letter nor digit, so the loops in ReadControl stop there.
    char Peek() const { return place_ < rtf_.size() ? rtf_[place_] : '\0'; }
    void ReadControl();
    void ObeyWord(const QByteArray &word, int number);
    void ObeyFormat(const QByteArray &word, int number);
    void TakeByte(char byte);
    void TakeText(const QString &text);
    void Flush();

    const QByteArray &rtf_;
    qsizetype place_ = 0;
    QTextCursor cursor_;
    // Keeps the first byte of a two-byte character until the second arrives, so bytes can be fed
    // one by one.
    QStringDecoder gbk_{"GBK"};
    std::vector<Group> groups_;
    QString run_; // of one format, not yet inserted
    int toSkip_ = 0;
    std::map<int, QString> fonts_;
    int font_ = 0; // whose name is being read
    QList<QColor> colours_;
    QColor colour_; // being read; invalid: the usual one
};

bool RtfReader::Read()
{
    if (!rtf_.startsWith("{\\rtf")) return false;
    cursor_.beginEditBlock();
    do {
        const char byte = rtf_[place_++];
        if (byte == '{' || byte == '}') {
            // The waiting text belongs to the group that is on top now, so it goes out before the
            // push or pop.
            Flush();
            toSkip_ = 0;
            if (byte == '{') groups_.push_back(groups_.empty() ? Group{} : groups_.back());
            else groups_.pop_back();
        } else if (byte == '\\') {
            ReadControl();
        } else if (byte != '\r' && byte != '\n') {
            TakeByte(byte);
        }
    } while (!groups_.empty() && place_ < rtf_.size());
    if (cursor_.atBlockStart()) cursor_.deletePreviousChar(); // the last paragraph has its end too
    cursor_.endEditBlock();
    // A group still open means that the input ended too early. What was inserted until then stays
    // in the document.
    return groups_.empty();
}

void RtfReader::ReadControl()
{
    QByteArray word, digits;
    while (std::isalpha(uchar(Peek()))) word += rtf_[place_++];
    if (word.isEmpty()) {
        const char sign = Peek();
        ++place_;
        if (sign == '\'') {
            // Two hex digits give one byte, which may be half a character: "\'d6\'d0" becomes "中".
            TakeByte(char(rtf_.mid(place_, 2).toInt(nullptr, 16)));
            place_ += 2;
        }
        if (sign == '\\' || sign == '{' || sign == '}') TakeByte(sign);
        if (sign == '~') TakeText(" ");
        if (sign == '\n') TakeText("\n");
        // Marks a group that a reader may skip. Groups inside it copy the target, so they are left
        // out as well.
        if (sign == '*') groups_.back().target = Target::Nowhere;
        return;
    }
    if (Peek() == '-') digits += rtf_[place_++];
    while (std::isdigit(uchar(Peek()))) digits += rtf_[place_++];
    // One space ends the word and isn't text; a second one would be.
    if (Peek() == ' ') ++place_;
    // A missing number counts as 1, so "\b" turns bold on and "\b0" turns it off.
    ObeyWord(word, digits.isEmpty() ? 1 : digits.toInt());
}

void RtfReader::ObeyWord(const QByteArray &word, int number)
{
    static const std::map<QByteArray, QString> signs = {
        {"par", "\n"},      {"line", QString(QChar::LineSeparator)},
        {"tab", "\t"},      {"cell", "\t"},
        {"row", "\n"},      {"lquote", "‘"},
        {"rquote", "’"},    {"ldblquote", "“"},
        {"emdash", "—"},    {"endash", "–"},
        {"rdblquote", "”"},
    };
    static const QByteArrayList leftOut = {"stylesheet", "info", "pict", "object", "header", "footer"};
    Group &group = groups_.back();
    if (group.target == Target::Nowhere) return;
    if (word == "u") {
        // The number is a signed 16-bit one: 20013 is "中", and -10179 wraps to 0xD83D, the first
        // half of a surrogate pair.
        TakeText(QChar(char16_t(number)));
        toSkip_ = group.substitutes;
    } else if (signs.contains(word)) {
        TakeText(signs.at(word));
    } else if (word == "uc") {
        group.substitutes = number;
    } else {
        // The words from here on may change format or target, so the text before them is inserted
        // with the old format.
        Flush();
        if (word == "fonttbl") group.target = Target::Fonts;
        else if (word == "colortbl") group.target = Target::Colours;
        else if (leftOut.contains(word)) group.target = Target::Nowhere;
        else ObeyFormat(word, number);
    }
}

void RtfReader::ObeyFormat(const QByteArray &word, int number)
{
    QTextCharFormat &format = groups_.back().format;
    const int shade = std::clamp(number, 0, 255);
    // In the font table "\f" says whose name follows; elsewhere it chooses that font, whose stored
    // name is cut at its semicolon.
    if (word == "f" && groups_.back().target == Target::Fonts) font_ = number;
    else if (word == "f" && fonts_.contains(number))
        format.setFontFamilies({fonts_[number].section(';', 0, 0).trimmed()});
    else if (word == "fs") format.setFontPointSize(std::clamp(number, 2, largestHalfPoints) / 2.0);
    else if (word == "cf" && colours_.value(number).isValid()) format.setForeground(colours_[number]);
    else if (word == "cf") format.clearForeground();
    else if (word == "b") format.setFontWeight(number ? QFont::Bold : QFont::Normal);
    else if (word == "i") format.setFontItalic(number != 0);
    else if (word == "ul" || word == "ulnone") format.setFontUnderline(word == "ul" && number != 0);
    else if (word == "plain") format = {};
    else if (word == "red") colour_.setRed(shade);
    else if (word == "green") colour_.setGreen(shade);
    else if (word == "blue") colour_.setBlue(shade);
}

void RtfReader::TakeByte(char byte)
{
    if (toSkip_ > 0) --toSkip_;
    else TakeText(gbk_.decode(QByteArrayView(&byte, 1)));
}

void RtfReader::TakeText(const QString &text)
{
    switch (groups_.back().target) {
    case Target::Text: run_ += text; break;
    case Target::Fonts: fonts_[font_] += text; break;
    case Target::Colours:
        // A semicolon ends one colour and resets it to invalid. An entry without red, green and
        // blue thus stays invalid, and "\cf" to it brings back the usual colour.
        if (text == ";") colours_ << std::exchange(colour_, {});
        break;
    case Target::Nowhere: break;
    }
}

void RtfReader::Flush()
{
    if (!run_.isEmpty()) cursor_.insertText(std::exchange(run_, {}), groups_.back().format);
}

} // namespace

bool ReadRtf(const QByteArray &rtf, QTextDocument &document) { return RtfReader(rtf, document).Read(); }
