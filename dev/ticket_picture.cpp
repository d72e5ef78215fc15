// Draws a document for a receipt printer (ESC/POS) as the paper that comes out of it: ticket_picture DOCUMENT PICTURE
#include "core/gbk_text.h"

#include <QFile>
#include <QGuiApplication>
#include <QPainter>

#include <cstdio>

namespace {

constexpr uchar esc = 0x1B, fs = 0x1C, gs = 0x1D; // commands begin with one of these
constexpr int usualSpacing = 34;

constexpr int cell = 12, margin = 24; // dots: 8 are a millimetre. A Chinese character is two cells wide and high.

class Paper {
public:
    // 32 cells are 384 dots or 48 mm, 48 cells 576 dots or 72 mm. width_ stands before image_
    // among the fields, since image_ is made from it.
    explicit Paper(int cells) : width_(cells * cell), image_(width_ + 2 * margin, 100, QImage::Format_RGB32)
    {
        image_.fill(Qt::white);
    }

    void Print(const QByteArray &document);
    QImage Picture() const { return image_.copy(0, 0, image_.width(), y_ + margin); }

private:
    struct Letter {
        QString text;
        int wide, high;
        // GBK has one byte for a Latin letter and two for a Chinese character: 12 and 24 dots, or
        // 24 and 48 at double width.
        int Width() const { return cell * wide * int(GbkBytes(text).size()); }
    };

    int Obey(QByteArrayView command);
    void SetSize(uchar lead, uchar value);
    void Put(const QString &text);
    void EndLine();
    void Dots(const QByteArray &columns);
    void Bars(const QByteArray &code);
    void Cut();
    QPainter Pen(int height);

    int width_;
    QImage image_;
    int y_ = margin, spacing_ = usualSpacing;
    int wide_ = 1, high_ = 1;
    std::vector<Letter> line_;
    int lineWidth_ = 0;
    bool hasDots_ = false;
};

// Room for this height, and the pen that draws there.
QPainter Paper::Pen(int height)
{
    // At y_ 58 a line of 34 dots needs 116 and the first 100 don't do, so the image grows to 234.
    // No other pen may be open on image_ meanwhile, as it is replaced.
    if (y_ + height + margin > image_.height()) {
        QImage longer(image_.width(), 2 * image_.height() + height, image_.format());
        longer.fill(Qt::white);
        QPainter(&longer).drawImage(0, 0, image_);
        image_ = longer;
    }
    return QPainter(&image_);
}

void Paper::SetSize(uchar lead, uchar value)
{
    // The bit for double width, then the one for double height, for each lead byte: ESC ! with
    // 0x30 sets both, as does GS ! with 0x11.
    static const std::map<uchar, std::pair<int, int>> bits{{esc, {0x20, 0x10}}, {fs, {0x04, 0x08}}, {gs, {0x10, 0x01}}};
    const auto [wideBit, highBit] = bits.at(lead);
    wide_ = value & wideBit ? 2 : 1;
    high_ = value & highBit ? 2 : 1;
}

void Paper::Put(const QString &text)
{
    const Letter letter{text, wide_, high_};
    // A full line wraps: at 384 dots the 33rd Latin letter begins a new one.
    if (lineWidth_ + letter.Width() > width_) EndLine();
    line_.push_back(letter);
    lineWidth_ += letter.Width();
}

void Paper::EndLine()
{
    int height = spacing_, x = margin;
    // A plain letter needs 28 dots, so the usual 34 hold; a double one needs 52 and makes the line
    // higher.
    for (const Letter &letter : line_) height = std::max(height, 2 * cell * letter.high + 4);
    QPainter pen = Pen(height);
    QFont font("Noto Sans Mono CJK SC");
    font.setPixelSize(2 * cell - 1);
    pen.setFont(font);
    for (const Letter &letter : line_) {
        pen.save();
        pen.translate(x, y_ + height - 4);
        pen.scale(letter.wide, letter.high);
        pen.drawText(QPointF(0, -3), letter.text);
        pen.restore();
        x += letter.Width();
    }
    // Dots alone take just their 24, so that the strips of a picture join without a gap.
    if (!hasDots_ || !line_.empty()) y_ += height;
    else y_ += 24;
    line_.clear();
    lineWidth_ = 0;
    hasDots_ = false;
}

void Paper::Dots(const QByteArray &columns)
{
    // Only makes room; the pen is gone at once, before the pixels are set.
    Pen(24);
    // Three bytes make a column, top dot first: dot 10 is bit 0x20 of the second byte.
    for (int x = 0; x < columns.size() / 3 && x < width_; ++x)
        for (int y = 0; y < 24; ++y)
            if (uchar(columns[3 * x + y / 8]) & 0x80 >> y % 8) image_.setPixel(margin + x, y_ + y, 0);
    hasDots_ = true;
}

// Interleaved 2 of 5: of each pair of digits one is in the bars, the other in the gaps.
void Paper::Bars(const QByteArray &code)
{
    static const char *const wide[] = {"nnwwn", "wnnnw", "nwnnw", "wwnnn", "nnwnw",
                                       "wnwnn", "nwwnn", "nnnww", "wnnwn", "nwnwn"};
    QByteArray widths = "nnnn";
    // For 12 the patterns wnnnw and nwnnw become wnnwnnnnww.
    for (int i = 0; i < code.size(); i += 2) {
        if (code.size() % 2 != 0 || !isdigit(code[i]) || !isdigit(code[i + 1])) return; // a printer leaves it out, too
        for (int k = 0; k < 5; ++k) widths.append(wide[code[i] - '0'][k]).append(wide[code[i + 1] - '0'][k]);
    }
    widths += "wnn";
    int x = margin;
    QPainter pen = Pen(54);
    // Four widths at the start and ten for each pair keep bars at even places, gaps at odd ones.
    for (int i = 0; i < widths.size(); ++i) {
        const int width = widths[i] == 'w' ? 5 : 2;
        if (i % 2 == 0) pen.fillRect(x, y_ + 2, width, 50, Qt::black);
        x += width;
    }
    pen.end();
    y_ += 54;
    Put(QString::fromLatin1(code));
    EndLine();
}

void Paper::Cut()
{
    QPainter pen = Pen(40);
    pen.setPen(QPen(Qt::gray, 2, Qt::DashLine));
    pen.drawLine(0, y_ + 20, image_.width(), y_ + 20);
    y_ += 40;
}

// Gives the number of bytes that the command has.
int Paper::Obey(QByteArrayView command)
{
    // Beyond the end it gives 0, so that a command cut short can still be read.
    const auto at = [&](qsizetype place) { return place < command.size() ? uchar(command[place]) : uchar(0); };
    const auto is = [&](uchar lead, char letter) { return at(0) == lead && at(1) == letter; };
    if (is(esc, '@') || is(esc, '2')) {
        spacing_ = usualSpacing;
        if (is(esc, '@')) wide_ = high_ = 1;
        return 2;
    }
    if (is(esc, '*')) {
        // The number of columns has its low byte first: 128 and 1 are 384 columns, 1152 bytes.
        const int size = 3 * (at(3) + 256 * at(4));
        Dots(command.toByteArray().mid(5, size));
        return 5 + size;
    }
    if (is(gs, 'k')) {
        const QByteArray code = command.toByteArray().mid(3).split('\0').first();
        Bars(code);
        // Three bytes of command, the digits and a closing zero: 1234 makes 8, or 9 with the line
        // feed behind it.
        const int size = 4 + int(code.size());
        return at(size) == '\n' ? size + 1 : size; // the bars have ended their line
    }
    if (is(esc, 'p')) return 5; // the drawer opens
    if (is(esc, 'B')) return 4; // a beep
    if (at(1) == '!') SetSize(at(0), at(2));
    if (is(esc, '3')) spacing_ = at(2);
    if (is(gs, 'V')) Cut();
    return 3;
}

void Paper::Print(const QByteArray &document)
{
    for (qsizetype i = 0; i < document.size();) {
        const uchar lead = document[i];
        int size = lead > 0x80 ? 2 : 1;
        if (lead == esc || lead == fs || lead == gs) size = Obey(QByteArrayView(document).sliced(i));
        else if (lead == '\n') EndLine();
        else if (lead >= ' ') Put(GbkText(document.mid(i, size)));
        i += size;
    }
    if (!line_.empty()) EndLine();
}

// Rolls are 58 or 80 mm wide, which is room for 32 or 48 letters. Tickets are laid out for one of them.
int CellsFor(const QByteArray &document)
{
    // More than 34 of one rule character don't fit 32 cells, so the roll must be the wide one.
    for (const QByteArray &line : document.split('\n'))
        if (line.count('-') > 34 || line.count('=') > 34 || line.count('*') > 34) return 48;
    return 32;
}

} // namespace

int main(int argc, char **argv)
{
    // Qt reads this when the application is made, so it must be set before.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    QFile file(application.arguments().value(1));
    if (argc != 3 || !file.open(QFile::ReadOnly)) {
        fprintf(stderr, "ticket_picture DOCUMENT PICTURE\n%s\n", qUtf8Printable(file.errorString()));
        return 1;
    }
    const QByteArray document = file.readAll();
    Paper paper(CellsFor(document));
    paper.Print(document);
    return paper.Picture().save(application.arguments()[2]) ? 0 : 1;
}
