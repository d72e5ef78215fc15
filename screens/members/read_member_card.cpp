/*
 * Reads a card number on a worker and hands the result back to the interface thread. Both entry
 * points go through ReadAside and differ in the read function that they pass, which decides on
 * beeps, messages and whether a number may come with a problem. Settings are read before the work
 * is queued, and the callback and the message run later from the event loop, provided the window
 * still exists.
 */
#include "screens/members/read_member_card.h"

#include "core/debug_log.h"
#include "core/secrets.h"
#include "core/station_settings.h"
#include "core/tdm.h"
#include "core/worker.h"
#include "devices/cards/card_reader.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"

#include <QCoreApplication>
#include <QPointer>

namespace {

const QString blankCard = "读卡失败。这张卡上没有卡号！";

// The two don't exclude each other: a contact card that refuses the key at the member desk gives
// its number and a problem.
struct Reading {
    std::optional<QString> number;
    QString problem;
};

// Here a card on its last try refuses the right key too.
QString WayOut(CardReader &reader)
{
    return reader.TriesOfCard() == CardReader::Tries::Last
               ? "<br>该卡只剩最后一次密码机会，请在写卡程序中用正确的密码读一次卡。"
               : "";
}

Reading Read(CardKind kind, const QString &key)
{
    try {
        const auto reader = OpenCardReader(kind);
        const CardReading card = reader->ReadNumber(key);
        if (card.result == CardResult::Done && !card.number.trimmed().isEmpty()) {
            reader->Beep(CardReader::ShortBeep);
            reader->Beep(CardReader::LongBeep);
            return {card.number, {}};
        }
        if (card.result != CardResult::OtherCard) reader->BeepTwice();
        switch (card.result) {
        // Only a blank number gets here, as a card with a number has returned above.
        case CardResult::Done: return {{}, blankCard};
        case CardResult::NoCard: return {{}, "读卡失败。没有发现IC卡！"};
        case CardResult::KeyRefused: return {{}, "读卡失败。IC卡密码验证没有通过！" + WayOut(*reader)};
        case CardResult::OtherCard: return {{}, "读卡失败。这张卡的类型不正确！"};
        default: return {{}, "读卡失败。读取数据时发生错误！"};
        }
    } catch (const Error &error) {
        // An Error must not leave the worker, so it is logged and becomes a message for the
        // operator.
        DebugLog(error.Text());
        return {{}, "连接读卡器失败。请检查！"};
    }
}

// A contact card shows its number also when it refuses the key.
Reading ReadAtMemberDesk(CardKind kind, const QString &key)
{
    try {
        const auto reader = OpenCardReader(kind);
        const CardReading card = reader->ReadNumber(key);
        const bool isContact = kind == CardKind::Contact;
        switch (card.result) {
        case CardResult::Done:
            if (card.number.trimmed().isEmpty()) return {{}, blankCard};
            reader->Beep(CardReader::ShortBeep);
            return {card.number, {}};
        case CardResult::KeyRefused:
            // The number goes along with the problem, so the field is filled although the key was
            // refused.
            return isContact ? Reading{card.number, "卡片密码错误！" + WayOut(*reader)} : Reading{};
        case CardResult::Failed: return {{}, isContact ? "读IC卡数据失败！" : "读IC卡失败！"};
        default: return {{}, isContact ? "没找到卡片，请插入4442卡！" : "没有发现IC卡或读卡器关闭！"};
        }
    } catch (const Error &error) {
        DebugLog(error.Text());
        return {{}, "打开读卡器失败！"};
    }
}

using OnRead = std::function<void(const std::optional<QString> &)>;

void ReadAside(tdm &dm, QObject *window, Reading (*read)(CardKind, const QString &), OnRead onRead)
{
    static Worker reader;
    // A setting that is neither kind counts as contact here. ReadMemberCardToEdit has turned such
    // values away before.
    const auto kind = PrinterIni::cardKind.In(dm.printer) == int(CardKind::Contactless) ? CardKind::Contactless
                                                                                        : CardKind::Contact;
    const QString key = Reveal(PrinterIni::cardKey.In(dm.printer)).trimmed();
    // The key is checked against the kind of card before the reader is opened, so one that isn't
    // valid hex never reaches the card and costs it no try.
    const bool isKey = CardKey::FromHex(key, kind).has_value();
    reader.Do([=, window = QPointer(window), onRead = std::move(onRead)](std::stop_token) {
        const Reading reading = isKey ? read(kind, key)
                                      : Reading{{}, "读卡失败。请先在设置中填写写卡时使用的IC卡密码！"};
        // Widgets may only be touched in the interface thread, so the result is posted there. The
        // window is tested there as well, since it can close while the card is being read.
        QMetaObject::invokeMethod(
            qApp,
            [=] {
                if (!window) return;
                // The number is handed over before the message box opens, because the box holds up
                // what comes after it.
                ShowErrorsOf([&] { onRead(reading.number); });
                if (!reading.problem.isEmpty()) ShowMessageBox(reading.problem, "系统信息");
            },
            Qt::QueuedConnection);
    });
}

} // namespace

void ReadMemberCardNo(tdm &dm, QObject *window, OnRead onRead) { ReadAside(dm, window, Read, std::move(onRead)); }

void ReadMemberCardToEdit(tdm &dm, QLineEdit *edit, std::function<void()> onRead)
{
    const auto kind = CardKind(PrinterIni::cardKind.In(dm.printer));
    // Without a reader, or with an unknown kind of card, the field is simply left to typing and no
    // message appears.
    if (!PrinterIni::hasCardReader.In(dm.printer) || (kind != CardKind::Contactless && kind != CardKind::Contact))
        return;
    // The field itself is passed as the window, so ReadAside drops the result once it is gone and
    // the plain pointer in the callback stays valid.
    ReadAside(dm, edit, ReadAtMemberDesk, [edit, onRead = std::move(onRead)](const std::optional<QString> &number) {
        if (!number) return;
        edit->setText(*number);
        edit->selectAll();
        if (onRead) onRead();
    });
}

bool HasCardReader(const tdm &dm)
{
    const bool has = PrinterIni::hasCardReader.In(dm.printer);
    if (!has) dm.prompts.Say("前台设置中未启用IC卡读卡功能。<br>请先进行设置后再使用！");
    return has;
}
