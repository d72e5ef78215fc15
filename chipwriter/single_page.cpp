#include "chipwriter/single_page.h"

#include "ui/forms/boxes.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/hourglass.h"

#include <QGridLayout>
#include <QLineEdit>
#include <QRegularExpressionValidator>

namespace {

// False when the card is on its last try and the operator spares it.
bool MayTryKey(CardReader &reader)
{
    if (reader.TriesOfCard() != CardReader::Tries::Last) return true;
    const QString question =
        "该卡只剩最后一次密码机会：【当前密码】正确，卡即恢复正常；不正确，卡将永久锁死。<br>确定要使用这次机会吗？";
    if (ShowCautionBox(question, "系统提示") != BoxAnswer::Confirmed) return false;
    reader.AllowLastTry();
    return true;
}

} // namespace

SinglePage::SinglePage(const CardDesk &desk) : CardPage("单卡读写", desk), number_(new CodeEdit)
{
    number_->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9A-Za-z]*"), number_));
    Expect(CardKind::Contactless);

    auto *rows = new QGridLayout;
    QHBoxLayout *line = AddRow(rows, "读写卡号：", number_);
    QPushButton *write = AddMainButton(line, "写入IC卡", [this] { Write(); });
    QPushButton *read = AddButton(line, "读取IC卡", [this] { Read(); });
    line->addStretch(1);
    content_->addLayout(rows);
    auto *hint = new QLabel(
        "读卡时验证【当前密码】栏中的密码\n非接触式卡号长度最长为16位十六进制，接触式卡号长度最长为12位十六进制。");
    hint->setProperty("role", "caption");
    content_->addWidget(hint);
    content_->addStretch();

    bar_->addStretch();
    QPushButton *next = AddButton(bar_, "下一步", [this] { GoOn(); });
    QPushButton *close = AddButton(bar_, "退出(Esc)", desk_.close);
    WalkThrough({{"Edit5", number_}, {"Button2", write}, {"btn1", read}, {"Button3", next}, {"Button6", close}});
}

void SinglePage::Expect(CardKind kind) { number_->setMaxLength(LongestCardNumber(kind)); }

void SinglePage::Write()
{
    const TypedKeys keys = desk_.keys.Keys();
    if (!desk_.keys.Accept(NewKeyProblem(keys))) return;
    if (number_->text().isEmpty()) {
        ShowMessageBox("请输入卡号!", "系统提示");
        return number_->setFocus();
    }
    CardReader *reader = desk_.reader.ReaderOrRefuse();
    if (!reader) return;
    // The card may have the new key already, so a current key that can't be one doesn't stop the number.
    desk_.keys.Accept(KeyChangeProblem(keys, reader->Kind()));
    if (!MayTryKey(*reader)) return;

    const QString number = number_->text().left(LongestCardNumber(reader->Kind()));
    const Hourglass busy;
    const CardResult result = WriteCard(*reader, keys, number);
    if (result != CardResult::Done) {
        reader->BeepTwice();
        return desk_.say(FailureText(*reader, result, "写卡"));
    }
    reader->Beep(CardReader::LongBeep);
    desk_.say("写卡成功，卡号为" + number);
    number_->clear();
    number_->setFocus();
}

void SinglePage::Read()
{
    const TypedKeys keys = desk_.keys.Keys();
    if (!desk_.keys.Accept(NewKeyProblem(keys))) return;
    CardReader *reader = desk_.reader.ReaderOrRefuse();
    if (!reader || !MayTryKey(*reader)) return;

    const Hourglass busy;
    const auto [result, number] = reader->ReadNumber(keys.current);
    if (result != CardResult::Done) {
        reader->BeepTwice();
        return desk_.say(FailureText(*reader, result, "读卡"));
    }
    reader->Beep(CardReader::ShortBeep);
    reader->Beep(CardReader::LongBeep);
    desk_.say("读卡成功" + number);
    number_->setText(number);
    number_->setFocus();
}

void SinglePage::GoOn()
{
    if (!desk_.reader.Reader() &&
        ShowConfirmBox("读卡器尚未连接。是否现在连接？", "系统提示") == BoxAnswer::Confirmed) {
        desk_.reader.Connect();
        if (!desk_.reader.Reader()) return;
    }
    desk_.turnTo(CardDesk::KeyFile);
}
