/*
 * Turns Chinese text into pinyin or short search codes, in two ways. MakeMnemonicCode and THzSpell
 * go through Reading, which sees the text from a character onward and so knows a few words;
 * PinyinOfText looks at single characters. Both use the same syllables and symbols. What has no
 * reading adds nothing, unless PinyinOfText is told to mark it.
 */
#include "core/pinyin.h"

#include "core/pinyin_table.h"

namespace {

QString Syllable(QChar character)
{
    // Built at the first call, so that a lookup is one array access. 0 stands for no reading,
    // which is why places count from 1.
    static const auto index = [] {
        std::vector<quint16> places(0x10000); // in the table, counted from 1
        for (quint16 place = 1; const auto &[reading, characters] : pinyinTable) {
            // Of several syllables that list the same character, the last one counts.
            for (const QChar one : QStringView(characters)) places[one.unicode()] = place;
            ++place;
        }
        return places;
    }();
    const int place = index[character.unicode()];
    return place ? pinyinTable[place - 1].reading : "";
}

// ③ → 3, ⑿ → 12, θ → th
QString Symbol(QChar character)
{
    static const std::pair<char16_t, char16_t> numbers[] = {{u'ⅰ', u'ⅹ'}, {u'Ⅰ', u'Ⅻ'}, {u'①', u'⑩'},
                                                            {u'⑴', u'⒇'}, {u'⒈', u'⒛'}, {u'㈠', u'㈩'}};
    for (const auto &[first, last] : numbers)
        if (character >= first && character <= last) return QString::number(character.unicode() - first + 1);

    // The places follow Unicode from α to ω. The empty one is ς and must stay, or σ and the
    // letters after it would shift.
    static const char *const greek[] = {
        "a", "b", "g", "d", "e", "z", "e", "th", "i",  "k",  "l",  "m", "n",
        "x", "o", "p", "r", "",  "s", "t", "u",  "ph", "kh", "ps", "o"}; // without the s at a word's end
    const char16_t letter = character.toLower().unicode();
    return letter >= u'α' && letter <= u'ω' ? greek[letter - u'α'] : "";
}

// Full-width letters, digits and signs count as the usual ones.
QChar Narrow(QChar character)
{
    // Ａ is U+FF21; less 0xFEE0 that is U+0041, the usual A.
    return character >= u'！' && character <= u'～' ? QChar(character.unicode() - 0xFEE0) : character;
}

bool IsLetterOrDigit(QChar character) { return character < u'\x80' && character.isLetterOrNumber(); }

// Words of the kitchen whose first character reads otherwise than it does alone.
QString ReadingInWord(QStringView rest)
{
    static const std::pair<QStringView, const char *> words[] = {
        {u"咖喱", "ga"}, {u"咖哩", "ga"}, {u"藏红花", "zang"}, {u"藏香", "zang"}};
    for (const auto &[word, reading] : words)
        if (rest.startsWith(word)) return reading;
    return {};
}

// What the first character adds to the code of a dish. Blanks and most punctuation add nothing.
QString Reading(QStringView rest)
{
    if (const QString reading = ReadingInWord(rest); !reading.isEmpty()) return reading;
    const QChar character = rest.front();
    if (character == u'长') return "chang"; // 长豆角, 长沙; in names of people zhang
    if (character == u'重') return "chong"; // 重庆
    const QChar narrow = Narrow(character);
    // Of the full-width signs brackets alone are kept, in their narrow form: 可乐（大） gives the same
    // code as 可乐(大).
    const QStringView kept = narrow == character ? u"\"!#$%&()*+-.:<>?@[]^" : u"()[]";
    if (IsLetterOrDigit(narrow) || kept.contains(narrow)) return narrow;
    return Symbol(character) + Syllable(character);
}

} // namespace

QString MakeMnemonicCode(const QString &text) { return THzSpell{text}.PyHead().toUpper(); }

QString THzSpell::HzSpell() const
{
    QStringList readings;
    for (QStringView rest = HzText; !rest.isEmpty(); rest = rest.mid(1))
        if (const QString reading = Reading(rest); !reading.isEmpty()) readings << reading;
    return readings.join(' ');
}

QString THzSpell::PyHead() const
{
    QString initials;
    // The view moves on by one character even after a known word, so 咖喱 gives g and then whatever
    // 喱 adds. left(1) also shortens symbols: ⑿ counts as 1.
    for (QStringView rest = HzText; !rest.isEmpty(); rest = rest.mid(1)) initials += Reading(rest).left(1);
    return initials;
}

QString PinyinOfText(const QString &text, int flags, int longest)
{
    if (flags < 0) return {};
    const bool wholeSyllables = flags & PinyinFlag::WholeSyllables;
    const bool markUnknown = flags & PinyinFlag::MarkUnknown, keepSigns = flags & PinyinFlag::KeepSigns;
    QString code;
    for (const QChar character : text) {
        const QChar narrow = Narrow(character);
        if (narrow < u'\x80') {
            // Full-width signs depend on KeepSigns too, as they are narrowed before. A sign left
            // out here gets no "?", even with MarkUnknown.
            if (keepSigns || IsLetterOrDigit(narrow)) code += narrow;
            continue;
        }
        // Symbols go in whole, ⑿ as 12, where PyHead would keep one character.
        const QString syllable = Syllable(character),
                      reading = Symbol(character) + (wholeSyllables ? syllable : syllable.left(1));
        code += reading.isEmpty() && markUnknown ? "?" : reading;
    }
    return code.toUpper().left(longest);
}
