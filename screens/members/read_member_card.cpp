#include "screens/members/read_member_card.h"

#include "core/debug_log.h"
#include "core/secrets.h"
#include "core/tdm.h"
#include "core/worker.h"
#include "devices/cards/card_reader.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"

#include <QCoreApplication>
#include <QPointer>

namespace {

struct Reading {
    std::optional<QString> number;
    QString problem;
};

Reading Read(CardKind kind, const QString &key)
{
    try {
        const auto reader = OpenCardReader(kind);
        const CardReading card = reader->ReadNumber(key);
        if (card.result == CardResult::Done) {
            reader->Beep(10);
            reader->Beep(20);
            return {card.number, {}};
        }
        if (card.result != CardResult::OtherCard) reader->BeepTwice();
        switch (card.result) {
        case CardResult::NoCard: return {{}, "读卡失败。没有发现IC卡！"};
        case CardResult::KeyRefused: return {{}, "读卡失败。IC卡密码验证没有通过！"};
        case CardResult::OtherCard: return {{}, "读卡失败。这张卡的类型不正确！"};
        default: return {{}, "读卡失败。读取数据时发生错误！"};
        }
    } catch (const Error &error) {
        DebugLog(error.Text());
        return {{}, "连接读卡器失败。请检查！"};
    }
}

} // namespace

void ReadMemberCardNo(tdm &dm, QObject *window, std::function<void(const std::optional<QString> &)> onRead)
{
    static Worker reader;
    const auto kind = dm.printer.Number("four", "readertype") == 0 ? CardKind::Contactless : CardKind::Contact;
    const QString key = Reveal(dm.printer.Text("four", "readerpsw")).trimmed();
    reader.Do([=, window = QPointer(window), onRead = std::move(onRead)](std::stop_token) {
        const Reading reading = Read(kind, key);
        QMetaObject::invokeMethod(
            qApp,
            [=] {
                if (!window) return;
                ShowErrorsOf([&] { onRead(reading.number); });
                if (!reading.problem.isEmpty()) ShowMessageBox(reading.problem, "系统信息");
            },
            Qt::QueuedConnection);
    });
}
