#pragma once

#include <QString>

// The short code under which a dish, a good or a table is found: 可乐(大) → KL(D).
QString MakeMnemonicCode(const QString &text);

// How a text reads.
struct THzSpell {
    QString HzText;
    QString HzSpell() const; // 宫保 → gong bao
    QString PyHead() const;  // 宫保 → gb
};

namespace PinyinFlag {
constexpr int None = 0, WholeSyllables = 1;
constexpr int MarkUnknown = 2; // "?" for what has no reading
constexpr int KeepSigns = 4;   // blanks and punctuation of ASCII
} // namespace PinyinFlag

// The short code of a person or partner: letters and digits only, 张三 → ZS.
QString PinyinOfText(const QString &text, int flags = PinyinFlag::None, int longest = 50);
inline QString PinyinOfPChar(const QString &text, int flags = PinyinFlag::None, int longest = 50)
{
    return PinyinOfText(text, flags, longest);
}
