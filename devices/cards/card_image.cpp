#include "devices/cards/card_image.h"

#include <QFile>

namespace {

constexpr int sizeOfM1 = 1024, sizeOfSle4442 = 260;
constexpr int pscAddress = 256, triesAddress = 259;

const QByteArray fine = QByteArray::fromHex("9000");
const QByteArray refused = QByteArray::fromHex("6300");
const QByteArray locked = QByteArray::fromHex("6982");
const QByteArray unknown = QByteArray::fromHex("6D00");

} // namespace

int CardImage::Card()
{
    QFile file(path_);
    const QByteArray bytes = file.open(QIODevice::ReadOnly) ? file.read(sizeOfM1 + 1) : QByteArray();
    if (bytes != bytes_) {
        bytes_ = bytes;
        unlocked_ = false;
        ++card_;
    }
    const bool there = bytes_.size() == sizeOfM1 || (bytes_.size() == sizeOfSle4442 && reader_ == CardKind::Contact);
    return there ? card_ : 0;
}

bool CardImage::Restart()
{
    unlocked_ = false;
    return Card() != 0;
}

QByteArray CardImage::Send(const QByteArray &command)
{
    if (!Card()) return {};
    return IsM1() ? AnswerOfM1(command) : AnswerOfSle4442(command);
}

bool CardImage::IsM1() const { return bytes_.size() == sizeOfM1; }

QByteArray CardImage::AnswerOfM1(const QByteArray &command)
{
    const QByteArray what = command.left(2).toHex(), data = command.mid(5);
    const int address = static_cast<unsigned char>(command[3]) * 16;
    if (reader_ == CardKind::Contact) return unknown;
    if (what == "ff82") {
        loadedKey_ = data;
        return fine;
    }
    if (what == "ff86") {
        const int sector = static_cast<unsigned char>(data[2]) / 4;
        unlocked_ = loadedKey_ == bytes_.mid((sector * 4 + 3) * 16, 6);
        return unlocked_ ? fine : refused;
    }
    if (!unlocked_) return locked;
    if (what == "ffb0") return bytes_.mid(address, 16) + fine;
    if (what == "ffd6") return Put(address, data);
    return unknown;
}

QByteArray CardImage::AnswerOfSle4442(const QByteArray &command)
{
    const QByteArray what = command.left(2).toHex(), data = command.mid(5);
    const int address = static_cast<unsigned char>(command[3]);
    const char tries = bytes_[triesAddress];
    if (what == "ffa4") {
        unlocked_ = false;
        return fine;
    }
    if (what == "ffb0") return bytes_.mid(address, static_cast<unsigned char>(command[4])) + fine;
    if (what == "ffb1") return bytes_.mid(triesAddress, 1) + QByteArray(3, '\0') + fine;
    if (what == "ff20") {
        unlocked_ = tries != 0 && data == bytes_.mid(pscAddress, 3);
        Put(triesAddress, QByteArray(1, unlocked_ ? '\x07' : static_cast<char>(tries >> 1)));
        return '\x90' + bytes_.mid(triesAddress, 1);
    }
    if (!unlocked_) return locked;
    if (what == "ffd0") return Put(address, data);
    if (what == "ffd2") return Put(pscAddress, data);
    return unknown;
}

QByteArray CardImage::Put(int address, const QByteArray &bytes)
{
    QByteArray changed = bytes_;
    changed.replace(address, bytes.size(), bytes);
    QFile file(path_);
    if (!file.open(QIODevice::ReadWrite) || file.write(changed) != changed.size() || !file.flush()) return refused;
    bytes_ = changed;
    return fine;
}
