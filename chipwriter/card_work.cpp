#include "chipwriter/card_work.h"

namespace {

QString AboutTries(CardReader::Tries tries)
{
    if (tries == CardReader::Tries::Enough) return {};
    return tries == CardReader::Tries::Last ? "。该卡只剩最后一次密码机会" : "。该卡已被锁死";
}

} // namespace

std::optional<KeyProblem> NewKeyProblem(const TypedKeys &keys)
{
    if (keys.next.isEmpty()) return KeyProblem{"请输入IC卡密码！", KeyBox::Next, "系统提示"};
    if (keys.confirmed != keys.next) return KeyProblem{"两次输入IC卡密码不一致！", KeyBox::Next, "系统提示"};
    return {};
}

std::optional<KeyProblem> KeyChangeProblem(const TypedKeys &keys, CardKind kind)
{
    for (const auto &[key, box] :
         {std::pair(keys.current, KeyBox::Current), {keys.next, KeyBox::Next}, {keys.confirmed, KeyBox::Confirmed}})
        if (!CardKey::FromHex(key, kind)) return KeyProblem{"密码输入不足6位，请重新输入！", box};
    if (keys.next != keys.confirmed) return KeyProblem{"两次输入的密码不一致，请重新输入！", KeyBox::Next};
    return {};
}

CardResult WriteCard(CardReader &reader, const TypedKeys &keys, const QString &number)
{
    const CardResult changed = reader.ChangeKey(keys.current, keys.next);
    // A contact card counts wrong keys, so it isn't asked for the second one when it refused the first.
    if (reader.Kind() == CardKind::Contact && changed == CardResult::KeyRefused) return changed;
    const CardResult written = reader.WriteNumber(keys.next, number);
    if (written == CardResult::Done && reader.Kind() == CardKind::Contactless) reader.Beep(CardReader::ShortBeep);
    return written;
}

QString FailureText(CardReader &reader, CardResult result, const QString &work)
{
    switch (result) {
    case CardResult::Done: return {};
    case CardResult::NoCard:
    case CardResult::OtherCard: return "没有发现卡，" + work + "失败";
    case CardResult::KeyRefused: return "密码验证没有通过，" + work + "失败" + AboutTries(reader.TriesOfCard());
    case CardResult::Failed: break;
    }
    return (work == "读卡" ? "读取" : "写入") + QString("数据时发生错误，") + work + "失败";
}
