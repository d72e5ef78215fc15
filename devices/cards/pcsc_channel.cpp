/*
 * Talks to one card at a time through pcsclite. Service holds the library, the context and the
 * handle of the connected card. Card() keeps that handle up to date: it drops a card that no
 * longer answers, then connects the first one of the right kind. Send() uses the handle as it
 * stands, so Card() or Restart() has to come first. A missing service or reader throws on
 * construction; later failures show as no card or an empty answer.
 */
#include "devices/cards/pcsc_channel.h"

#include "core/error.h"

#include <QLibrary>

#include <reader.h>
#include <winscard.h>

// The library is loaded by hand, so programs start and run without it where nobody reads cards.
struct PcscChannel::Service {
    Service()
    {
        // The members below are already set when this runs. Without the library they are all null,
        // so this throws before one is called.
        if (!library.load()) throw Error("没有安装读卡服务（pcscd）。");
        if (establishContext(SCARD_SCOPE_SYSTEM, nullptr, nullptr, &context) != SCARD_S_SUCCESS)
            throw Error("读卡服务（pcscd）没有运行。");
    }
    // Doesn't run when the constructor throws, so only an established context is released.
    ~Service() { releaseContext(context); }

    template <class Function> Function *Find(const char *name)
    {
        return reinterpret_cast<Function *>(library.resolve(name));
    }
// The type comes from the declaration in the headers, so a pointer always has the signature of the
// function it is named for.
#define PCSC_FUNCTION(member, name) decltype(::name) *const member = Find<decltype(::name)>(#name)

    // Must stay above the functions: members are made in this order, and each one is looked up in
    // the library.
    QLibrary library{"pcsclite", 1};
    PCSC_FUNCTION(establishContext, SCardEstablishContext);
    PCSC_FUNCTION(releaseContext, SCardReleaseContext);
    PCSC_FUNCTION(listReaders, SCardListReaders);
    PCSC_FUNCTION(getStatusChange, SCardGetStatusChange);
    PCSC_FUNCTION(connect, SCardConnect);
    PCSC_FUNCTION(reconnect, SCardReconnect);
    PCSC_FUNCTION(disconnect, SCardDisconnect);
    PCSC_FUNCTION(status, SCardStatus);
    PCSC_FUNCTION(transmit, SCardTransmit);
    PCSC_FUNCTION(control, SCardControl);
#undef PCSC_FUNCTION

    SCARDCONTEXT context = 0;
    // 0 means that no card is connected; the whole class relies on it.
    SCARDHANDLE card = 0;
    DWORD protocol = 0;
};

namespace {

constexpr DWORD anyProtocol = SCARD_PROTOCOL_T0 | SCARD_PROTOCOL_T1;

// The answer to reset (ATR) of every contactless card begins alike: the reader makes it up.
bool IsContactless(const SCARD_READERSTATE &state)
{
    // The lower half of the second byte is the count of historical bytes, which varies, so only
    // the upper half is compared.
    return state.cbAtr > 3 && state.rgbAtr[0] == 0x3B && (state.rgbAtr[1] & 0xF0) == 0x80 && state.rgbAtr[2] == 0x80 &&
           state.rgbAtr[3] == 0x01;
}

} // namespace

PcscChannel::PcscChannel(const QString &readerName, CardKind kind)
    : service_(std::make_unique<Service>()), readerName_(readerName), kind_(kind)
{
    if (Readers().isEmpty()) throw Error("没有找到读卡器，请检查连接。");
}

// The card has to be let go before service_ is destroyed and releases the context.
PcscChannel::~PcscChannel() { Disconnect(); }

int PcscChannel::Card()
{
    DWORD state = 0, protocol = 0;
    if (service_->card &&
        service_->status(service_->card, nullptr, nullptr, &state, &protocol, nullptr, nullptr) != SCARD_S_SUCCESS)
        Disconnect(); // it was taken away, even if there is another one by now
    if (!service_->card) {
        for (const QByteArray &reader : Readers())
            if (Connect(reader)) {
                // Counts connections, so the number stays the same while a card lies there and
                // changes with the next one.
                ++card_;
                break;
            }
    }
    return service_->card ? card_ : 0;
}

bool PcscChannel::Restart()
{
    if (!Card()) return false;
    // The reset closes what a key had opened but keeps the handle. The protocol is agreed on anew,
    // and Send() needs the current one.
    if (service_->reconnect(service_->card, SCARD_SHARE_EXCLUSIVE, anyProtocol, SCARD_RESET_CARD,
                            &service_->protocol) == SCARD_S_SUCCESS)
        return true;
    // Clears the handle, so the next Card() searches all readers again.
    Disconnect();
    return false;
}

QByteArray PcscChannel::Send(const QByteArray &command)
{
    QByteArray answer(MAX_BUFFER_SIZE, '\0');
    // Goes in as the room in the buffer and comes back as the length of the answer.
    DWORD size = answer.size();
    const SCARD_IO_REQUEST header{service_->protocol, sizeof header};
    const auto *bytes = reinterpret_cast<const unsigned char *>(command.data());
    const LONG result = service_->transmit(service_->card, &header, bytes, command.size(), nullptr,
                                           reinterpret_cast<unsigned char *>(answer.data()), &size);
    // Empty bytes make CardAnswer::Gone() true, so a failed transmission looks like a card that
    // was taken away.
    return result == SCARD_S_SUCCESS ? answer.left(size) : QByteArray();
}

// Readers without a buzzer refuse this, and stay silent.
void PcscChannel::Beep(int time)
{
    // The command takes tenths of a second: ShortBeep, 10, is sent as 1 and LongBeep, 20, as 2.
    const QByteArray command = QByteArray::fromHex("FF00400004") + static_cast<char>(time / 10) +
                               QByteArray::fromHex("000101");
    QByteArray answer(MAX_BUFFER_SIZE, '\0');
    DWORD size = 0, protocol = 0;
    SCARDHANDLE reader = service_->card;
    const QList<QByteArray> readers = Readers();
    // With no card connected, a direct connection reaches the reader itself, so it can beep even
    // when it is empty.
    if (!reader && (readers.isEmpty() || service_->connect(service_->context, readers[0], SCARD_SHARE_DIRECT, 0,
                                                           &reader, &protocol) != SCARD_S_SUCCESS))
        return;
    service_->control(reader, SCARD_CTL_CODE(1), command.data(), command.size(), answer.data(), answer.size(), &size);
    // Closes only a connection opened here; the card's own stays for the next command.
    if (reader != service_->card) service_->disconnect(reader, SCARD_LEAVE_CARD);
}

QList<QByteArray> PcscChannel::Readers() const
{
    DWORD size = 0;
    // The first call only asks for the size. If the list has outgrown it by the second call, that
    // one fails and no readers are reported.
    if (service_->listReaders(service_->context, nullptr, nullptr, &size) != SCARD_S_SUCCESS) return {};
    QByteArray names(size, '\0');
    if (service_->listReaders(service_->context, nullptr, names.data(), &size) != SCARD_S_SUCCESS) return {};
    // Each name ends with a zero and the list with one more, so splitting leaves empty pieces,
    // which are dropped below.
    QList<QByteArray> readers = names.left(size).split('\0');
    readers.removeIf([&](const QByteArray &name) {
        return name.isEmpty() || !QString::fromUtf8(name).contains(readerName_, Qt::CaseInsensitive);
    });
    return readers;
}

bool PcscChannel::Connect(const QByteArray &reader)
{
    // SCARD_STATE_UNAWARE with a timeout of 0 returns the present state at once instead of waiting
    // for a change.
    SCARD_READERSTATE state{.szReader = reader.data(), .dwCurrentState = SCARD_STATE_UNAWARE};
    if (service_->getStatusChange(service_->context, 0, &state, 1) != SCARD_S_SUCCESS) return false;
    // Checked before connecting, so a card of the other kind is left alone and Card() tries the
    // next reader.
    if (!(state.dwEventState & SCARD_STATE_PRESENT) || IsContactless(state) != (kind_ == CardKind::Contactless))
        return false;
    if (service_->connect(service_->context, reader, SCARD_SHARE_EXCLUSIVE, anyProtocol, &service_->card,
                          &service_->protocol) == SCARD_S_SUCCESS)
        return true;
    // Card() takes any other value for a connected card.
    service_->card = 0;
    return false;
}

void PcscChannel::Disconnect()
{
    if (service_->card) service_->disconnect(service_->card, SCARD_UNPOWER_CARD); // what a key has opened closes again
    service_->card = 0;
}
