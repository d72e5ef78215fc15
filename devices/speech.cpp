#include "devices/speech.h"

#include "core/settings.h"
#include "core/worker.h"

#include <QDir>
#include <QProcess>

#include <atomic>

namespace {

const QString digits = "零壹贰叁肆伍陆柒捌玖";

// Four places at a time: 仟, 佰 and 拾 within them, 万 or 亿 behind.
QString WholeYuan(const QString &number)
{
    static const QStringList units = {"", "拾", "佰", "仟"};
    QString text;
    int zeros = 0; // since the last digit that was said
    for (qsizetype place = number.size() - 1; place >= 0; --place) {
        const int digit = number.at(number.size() - 1 - place).digitValue();
        if (digit == 0) {
            ++zeros;
        } else {
            if (zeros > 3 || (zeros > 0 && place % 4 < 3)) text += "零";
            text += digits.at(digit) + units[place % 4];
            zeros = 0;
        }
        if (place > 0 && place % 8 == 0) text += "亿"; // also behind zeros: 壹万亿
        else if (place % 8 == 4 && zeros < 4) text += "万";
    }
    return text + "元";
}

QStringList RecordingsOf(const QStringList &words)
{
    const QDir media(ProgramFolder() + "/MEDIA");
    QStringList files;
    for (const QString &word : words)
        for (const QString &file : media.entryList({word + ".wav"}, QDir::Files))
            files << media.filePath(file); // in any letter case
    return files;
}

void PlayMediaWav(const QStringList &files, const std::function<bool()> &isOver)
{
    if (files.isEmpty() || isOver()) return;
    QProcess player;
    player.setStandardOutputFile(QProcess::nullDevice());
    player.setStandardErrorFile(QProcess::nullDevice());
    player.start("aplay", QStringList{"-q"} + files);
    while (player.state() != QProcess::NotRunning && !player.waitForFinished(30))
        if (isOver()) player.kill();
}

} // namespace

QString AmountToChinese(Money amount)
{
    const qint64 fen = std::abs(amount.Units() / 100);
    const int jiao = int(fen / 10 % 10), rest = int(fen % 10);
    QString text;
    if (amount < Money{}) text += "负";
    if (fen >= 100 || fen == 0) text += fen == 0 ? "零元" : WholeYuan(QString::number(fen / 100));
    if (jiao > 0) text += digits.at(jiao) + QString("角");
    else if (rest > 0 && fen >= 100) text += "零";
    if (rest > 0) text += digits.at(rest) + QString("分");
    return text;
}

void SpeakAmount(Money amount)
{
    static std::atomic<int> latest = 0;
    static Worker speaker;
    const QStringList words = QStringList{"总计"} + AmountToChinese(amount).split(QString(), Qt::SkipEmptyParts);
    speaker.Do([files = RecordingsOf(words), number = ++latest](std::stop_token end) {
        PlayMediaWav(files, [&] { return end.stop_requested() || latest != number; });
    });
}

void PlayRecording(const QString &name)
{
    static Worker player;
    player.Do([files = RecordingsOf({name})](std::stop_token end) {
        PlayMediaWav(files, [&] { return end.stop_requested(); });
    });
}
