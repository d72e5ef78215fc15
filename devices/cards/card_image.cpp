/*
 * Plays a card and its reader from the bytes of a file. Send() first lets Card() read the file
 * again, so a change from outside counts as another card and locks it; the size then decides which
 * commands are understood. Put() stores what it has written in bytes_, so its own changes don't
 * look like a new card.
 */
#include "devices/cards/card_image.h"

#include <QFile>

namespace {

// The first two bytes of the commands.
constexpr char m1LoadKey[] = "ff82";
constexpr char m1Authenticate[] = "ff86";
constexpr char m1Write[] = "ffd6";
constexpr char readMemory[] = "ffb0";
constexpr char sleSelect[] = "ffa4";
constexpr char sleReadTries[] = "ffb1";
constexpr char slePresentKey[] = "ff20";
constexpr char sleWrite[] = "ffd0";
constexpr char sleChangeKey[] = "ffd2";

constexpr int sizeOfM1 = 1024, sizeOfSle4442 = 260;
constexpr int blockSize = 16, blocksInSector = 4, m1KeySize = 6;
constexpr int pscAddress = 256, triesAddress = 259;

const QByteArray fine = QByteArray::fromHex("9000");
const QByteArray refused = QByteArray::fromHex("6300");
const QByteArray locked = QByteArray::fromHex("6982");
const QByteArray unknown = QByteArray::fromHex("6D00");

} // namespace

int CardImage::Card()
{
    QFile file(path_);
    // One byte more than the largest card, so a longer file doesn't pass for one. A file that
    // can't be opened reads as empty, and putting it back gives a new number.
    const QByteArray bytes = file.open(QIODevice::ReadOnly) ? file.read(sizeOfM1 + 1) : QByteArray();
    if (bytes != bytes_) {
        bytes_ = bytes;
        unlocked_ = false;
        ++card_;
    }
    // A Mifare One image counts as present on a contact reader too, but there every command is
    // answered with unknown.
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
    const int address = static_cast<unsigned char>(command[3]) * blockSize;
    if (reader_ == CardKind::Contact) return unknown;
    if (what == m1LoadKey) {
        loadedKey_ = data;
        return fine;
    }
    if (what == m1Authenticate) {
        // The third data byte is the block. Block 4 is in sector 1, whose last block is 7, so the
        // key is compared with the 6 bytes from 112 on.
        const int sector = static_cast<unsigned char>(data[2]) / blocksInSector;
        const int keyBlock = (sector + 1) * blocksInSector - 1;
        unlocked_ = loadedKey_ == bytes_.mid(keyBlock * blockSize, m1KeySize);
        return unlocked_ ? fine : refused;
    }
    if (!unlocked_) return locked;
    if (what == readMemory) return bytes_.mid(address, blockSize) + fine;
    if (what == m1Write) return Put(address, data);
    return unknown;
}

QByteArray CardImage::AnswerOfSle4442(const QByteArray &command)
{
    const QByteArray what = command.left(2).toHex(), data = command.mid(5);
    const int address = static_cast<unsigned char>(command[3]);
    const char tries = bytes_[triesAddress];
    if (what == sleSelect) {
        unlocked_ = false;
        return fine;
    }
    // Reading comes before the test of unlocked_, as this card shows its memory without a key.
    if (what == readMemory) return bytes_.mid(address, static_cast<unsigned char>(command[4])) + fine;
    if (what == sleReadTries) return bytes_.mid(triesAddress, 1) + QByteArray(3, '\0') + fine;
    if (what == slePresentKey) {
        // Once the counter is at zero, even the right key is refused.
        unlocked_ = tries != 0 && data == bytes_.mid(pscAddress, 3);
        // Each wrong key shifts one bit out, 7, 3, 1, 0, so the third in a row locks the card; the
        // right one restores 7.
        Put(triesAddress, QByteArray(1, unlocked_ ? '\x07' : static_cast<char>(tries >> 1)));
        // The second byte is the counter, so Fine() can't judge this answer: 90 07 means the key
        // was right, 90 00 that no tries are left.
        return '\x90' + bytes_.mid(triesAddress, 1);
    }
    if (!unlocked_) return locked;
    if (what == sleWrite) return Put(address, data);
    if (what == sleChangeKey) return Put(pscAddress, data);
    return unknown;
}

QByteArray CardImage::Put(int address, const QByteArray &bytes)
{
    QByteArray changed = bytes_;
    changed.replace(address, bytes.size(), bytes);
    QFile file(path_);
    // ReadWrite doesn't empty the file on opening. After a failure bytes_ keeps the old content.
    if (!file.open(QIODevice::ReadWrite) || file.write(changed) != changed.size() || !file.flush()) return refused;
    bytes_ = changed;
    return fine;
}
