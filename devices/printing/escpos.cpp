/*
 * Builds the bytes for a receipt printer in memory; nothing is sent from here. Each step appends
 * its command or GBK text through Write and returns the same object, so calls chain in printing
 * order, and Bytes gives the result. Only large print depends on the brand, through a table of
 * command sets.
 */
#include "devices/printing/escpos.h"

#include "core/gbk_text.h"

#include <QRegularExpression>

namespace {

constexpr char ESC = 0x1B, FS = 0x1C, GS = 0x1D;

// The length is passed along because commands may contain zero bytes, at which a plain string
// would end.
QByteArray Command(std::initializer_list<char> bytes) { return {bytes.begin(), qsizetype(bytes.size())}; }

const QByteArray usualLineSpacing = Command({ESC, '2'});
const QByteArray partialCut = Command({GS, 'V', '1'});
const QByteArray drawerPulse = Command({ESC, 'p', 0, 60, '\xFF'});
const QByteArray threeBeeps = Command({ESC, 'B', 3, 2});
const QByteArray digitsAboveBars = Command({GS, 'H', 1});
const QByteArray digitsBelowBars = Command({GS, 'H', 2});
const QByteArray barHeight = Command({GS, 'h', 50});
const QByteArray barWidth = Command({GS, 'w', 2});
const QByteArray interleavedBars = Command({GS, 'k', 5}); // the digits follow, ended by a zero byte

// How a printer is told to print normal, high, wide, and both.
struct SizeCommands {
    char lead;
    char sizes[4];
};
// The places follow EscPos::Size, and the last value joins the bits of high and wide: 0x10 and
// 0x20 make 0x30.
constexpr SizeCommands printMode{ESC, {0x00, 0x10, 0x20, 0x30}};
constexpr SizeCommands chineseMode{FS, {0x00, 0x08, 0x04, 0x0C}};
constexpr SizeCommands characterScale{GS, {0x00, 0x01, 0x10, 0x11}};

struct Brand {
    const char *name;
    SizeCommands large;
};
// New brands belong at the end, since any other place would shift the saved numbers.
constexpr Brand brands[] = {
    {"通用打印机", printMode},    {"爱普生TM210/220", chineseMode},
    {"佳博GP-76XX", chineseMode}, {"佳博GP-80XX", characterScale},
    {"北洋", characterScale},     {"芯烨", characterScale},
    {"公达", printMode},
};

} // namespace

QStringList PrinterBrandList()
{
    QStringList names;
    for (const Brand &brand : brands) names << brand.name;
    return names;
}

QByteArray EscPos::GetFontCommand(int brand, int size)
{
    if (size < Normal || size > HighAndWide) return {};
    // An unknown brand prints like the first. Brand 1 with Wide gives FS, '!', 0x04.
    const SizeCommands &large = brands[brand >= 0 && brand < std::ssize(brands) ? brand : 0].large;
    return Command({large.lead, '!', large.sizes[size]});
}

bool EscPos::WidensOnlyChinese() const { return GetFontCommand(brand_, Wide).startsWith(FS); }

EscPos &EscPos::UsualLineSpacing() { return Write(usualLineSpacing); }
EscPos &EscPos::Cut() { return Write(partialCut); }
EscPos &EscPos::OpenDrawer() { return Write(drawerPulse); }
EscPos &EscPos::Beep() { return Write(threeBeeps); }

EscPos &EscPos::Write(const QByteArray &bytes)
{
    bytes_ += bytes;
    return *this;
}

EscPos &EscPos::Text(const QString &text) { return Write(GbkBytes(text)); }

EscPos &EscPos::Line(const QString &text) { return Text(text).Write("\n"); }

EscPos &EscPos::Barcode(const QString &code)
{
    Write(digitsAboveBars + digitsBelowBars + barHeight + barWidth + interleavedBars);
    return Text(code.trimmed()).Write(Command({0, '\n'}));
}

QString EscPos::Printable(QString text)
{
    // Each becomes one blank, so the length stays the same. Text doesn't do this itself: names
    // must pass through here first.
    static const QRegularExpression control("[\\x00-\\x1F\\x7F]");
    return text.replace(control, " ");
}
