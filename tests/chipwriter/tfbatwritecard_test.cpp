#include "chipwriter/tfbatwritecard.h"

#include "core/settings.h"
#include "tests/support/card_files.h"
#include "tests/support/hands.h"

#include <QComboBox>
#include <QDir>
#include <QFileDialog>
#include <QLabel>
#include <QTabWidget>
#include <QTemporaryDir>
#include <QtTest/QTest>

#include <gtest/gtest.h>

namespace {

class CardWriterTest : public testing::Test {
protected:
    CardWriterTest() { window_.show(); }

    QString Status() { return window_.findChild<QLabel *>("stb")->text(); }
    QString TextOf(const char *field) { return window_.findChild<QLineEdit *>(field)->text(); }
    QString Focused() { return window_.focusWidget() ? window_.focusWidget()->objectName() : QString(); }
    void TurnTo(int page) { window_.findChild<QTabWidget *>()->setCurrentIndex(page); }
    void TypeNewKey(const QString &key)
    {
        Type(window_, "新密码：", key);
        Type(window_, "确认新密码：", key);
    }

    CardPlace place_;
    TFBatWriteCard window_;
};

} // namespace

TEST_F(CardWriterTest, WritesAndReadsACard)
{
    SavePicture(window_, "chipwriter_single");
    EXPECT_EQ(Focused(), "ComboBox1");
    ExpectBox("请输入卡号!");
    Click(window_, "写入IC卡");
    Type(window_, "读写卡号：", "NW.一0001Z");
    EXPECT_EQ(TextOf("Edit5"), "NW0001Z");
    ExpectBox("请先连接读卡器！");
    Press(window_, Qt::Key_F5);

    Click(window_, "连接读卡器");
    EXPECT_EQ(Status(), "读写器连接成功");
    Click(window_, "写入IC卡");
    EXPECT_EQ(Status(), "没有发现卡，写卡失败");
    EXPECT_EQ(TextOf("Edit5"), "NW0001Z");

    place_.Put(NewM1Card());
    TypeNewKey("a0b1c2d3e4f5");
    Click(window_, "写入IC卡");
    EXPECT_EQ(Status(), "写卡成功，卡号为NW0001Z");
    EXPECT_EQ(TextOf("Edit5"), "");
    EXPECT_EQ(Focused(), "Edit5");
    QByteArray card = NewM1Card();
    card.replace(64, 7, "NW0001Z");
    card.replace(112, 16, QByteArray::fromHex("a0b1c2d3e4f5ff078069a0b1c2d3e4f5"));
    EXPECT_EQ(place_.Card().toHex(), card.toHex());

    Click(window_, "读取IC卡");
    EXPECT_EQ(Status(), "密码验证没有通过，读卡失败");
    Type(window_, "读写卡号：", "2"); // the card has the new key: written with it all the same
    Press(window_, Qt::Key_F5);
    EXPECT_EQ(Status(), "写卡成功，卡号为2");
    Type(window_, "当前密码：", "A0B1C2D3E4F5");
    Click(window_, "读取IC卡");
    EXPECT_EQ(Status(), "读卡成功2");
    EXPECT_EQ(TextOf("Edit5"), "2");
}

TEST_F(CardWriterTest, SlipsInKeysChangeNoKey)
{
    place_.Put(NewM1Card());
    Click(window_, "连接读卡器");
    Type(window_, "读写卡号：", "1");
    Type(window_, "新密码：", "");
    ExpectBox("请输入IC卡密码！");
    Press(window_, Qt::Key_F5);
    EXPECT_EQ(Focused(), "Edit2");
    Type(window_, "新密码：", "A0B1C2D3E4F5");
    ExpectBox("两次输入IC卡密码不一致！");
    Press(window_, Qt::Key_F5);
    EXPECT_EQ(place_.Card().toHex(), NewM1Card().toHex());

    TypeNewKey("A0B1C2D3E4F");
    ExpectBox("密码输入不足6位，请重新输入！");
    Press(window_, Qt::Key_F5);
    EXPECT_EQ(Status(), "写入数据时发生错误，写卡失败");
    EXPECT_EQ(place_.Card().toHex(), NewM1Card().toHex());

    TypeNewKey("FFFFFFFFFFFF");
    Type(window_, "当前密码：", "FFF");
    ExpectBox("密码输入不足6位，请重新输入！");
    Press(window_, Qt::Key_F5);
    EXPECT_EQ(Focused(), "Edit5");
    EXPECT_EQ(Status(), "写卡成功，卡号为1");
}

TEST_F(CardWriterTest, ContactCardsHaveShorterKeysAndKeepTheirLastTry)
{
    Type(window_, "读写器类型：", "接触式读写器");
    EXPECT_EQ(window_.findChild<QComboBox *>("ComboBox1")->currentText(), "串口1");
    EXPECT_EQ(window_.findChild<QComboBox *>("ComboBox1")->count(), 12);
    EXPECT_EQ(TextOf("edt1") + TextOf("Edit2") + TextOf("Edit3"), QString(18, 'F'));
    Click(window_, "连接读卡器");

    place_.Put(NewM1Card());
    Type(window_, "读写卡号：", "1234567890123");
    Press(window_, Qt::Key_F5);
    EXPECT_EQ(Status(), "没有发现卡，写卡失败");

    place_.Put(NewSle4442Card());
    for (const char *slip : {"111111", "222222"}) {
        Type(window_, "当前密码：", slip);
        Press(window_, Qt::Key_F5);
    }
    EXPECT_EQ(Status(), "密码验证没有通过，写卡失败。该卡只剩最后一次密码机会");
    const QString lastTry =
        "该卡只剩最后一次密码机会：【当前密码】正确，卡即恢复正常；不正确，卡将永久锁死。<br>确定要使用这次机会吗？";
    Type(window_, "当前密码：", "FFFFFF");
    ExpectBox(lastTry, Answer::No);
    Press(window_, Qt::Key_F5);
    QByteArray spared = NewSle4442Card();
    spared[259] = 1;
    EXPECT_EQ(place_.Card().toHex(), spared.toHex());
    ExpectBox(lastTry);
    Press(window_, Qt::Key_F5);
    EXPECT_EQ(Status(), "写卡成功，卡号为123456789012");
    Type(window_, "读写卡号：", "1234567890123");

    place_.Put(NewSle4442Card());
    Press(window_, Qt::Key_F5);
    EXPECT_EQ(Status(), "写卡成功，卡号为123456789012");
}

TEST_F(CardWriterTest, KeyFileLeadsTheKeyToAnotherStation)
{
    const QString path = QDir::temp().filePath("chipwriter_test.ey");
    ExpectBox("读卡器尚未连接。是否现在连接？", Answer::Cancel);
    Click(window_, "下一步");
    Click(window_, "说明");
    EXPECT_TRUE(window_.findChild<QWidget *>("Panel9")->isVisible());
    SavePicture(window_, "chipwriter_keyfile");
    Click(window_, "关闭");
    EXPECT_FALSE(window_.findChild<QWidget *>("Panel9")->isVisible());

    Type(window_, "新密码：", "A0B1C2D3E4F5");
    ExpectBox("两次密码输入不一致，请检查！");
    Click(window_, "导出密码文件");
    Type(window_, "确认新密码：", "A0B1C2D3E4F5");
    const auto choose = [&](QFileDialog &dialog) {
        dialog.selectFile(path);
        dialog.findChild<QLineEdit *>()->setText(path);
        static_cast<QDialog &>(dialog).accept();
    };
    WhenShown<QFileDialog>(choose);
    Click(window_, "导出密码文件");
    EXPECT_EQ(QFileInfo(path).size(), 72);
    WhenShown<QFileDialog>(choose);
    Click(window_, "导入密码");
    EXPECT_EQ(TextOf("edt1"), "A0B1C2D3E4F5");

    QFile::resize(path, 71);
    Type(window_, "当前密码：", "112233445566");
    ExpectBox("导入失败!");
    WhenShown<QFileDialog>(choose);
    Click(window_, "导入密码");
    EXPECT_EQ(TextOf("edt1"), "112233445566");
    QFile::remove(path);
}

TEST_F(CardWriterTest, WritesABatchAndItsLog)
{
    TurnTo(2);
    SavePicture(window_, "chipwriter_batch");
    ExpectBox("请输入起始卡号！");
    Click(window_, "开始制卡");
    Type(window_, "起始卡号：", "12345678901234");
    ExpectBox("生成的卡号长度将超过16位！");
    Click(window_, "开始制卡");
    Type(window_, "起始卡号：", "0003");
    Type(window_, "制卡数量：", "12");
    ExpectBox("请先连接读卡器！");
    Click(window_, "开始制卡");
    Click(window_, "连接读卡器");
    Click(window_, "开始制卡");
    EXPECT_FALSE(window_.findChild<QLineEdit *>("Edit2")->isEnabled());

    place_.Put(NewM1Card());
    ASSERT_TRUE(QTest::qWaitFor([&] { return Status() == "正在写卡....."; }));
    place_.TakeAway();
    ASSERT_TRUE(QTest::qWaitFor([&] { return Status().startsWith("请放置卡片"); }));
    SavePicture(window_, "chipwriter_running");
    Click(window_, "暂停");
    EXPECT_EQ(Status(), "批量制卡暂停中......");
    place_.Put(NewM1Card());
    QTest::qWait(1100);
    EXPECT_EQ(place_.Card().toHex(), NewM1Card().toHex());
    Click(window_, "继续");
    ASSERT_TRUE(QTest::qWaitFor([&] { return Status() == "正在写卡....."; }));
    EXPECT_EQ(place_.Card().mid(64, 7), "NW0005Z");
    Click(window_, "停止");
    EXPECT_TRUE(window_.findChild<QLineEdit *>("Edit2")->isEnabled());

    const QTemporaryDir folder; // in place of the plain editor
    const QString seen = folder.filePath("seen");
    QFile editor(folder.filePath("mousepad"));
    ASSERT_TRUE(editor.open(QFile::WriteOnly));
    editor.write("#!/bin/sh\n[ $1 = --encoding=GBK ] && cp \"$2\" " + seen.toUtf8() + "\n");
    editor.close();
    editor.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
    const QByteArray path = qgetenv("PATH");
    qputenv("PATH", folder.path().toUtf8() + ":" + path);
    Click(window_, "导出写卡日志记录");
    qputenv("PATH", path);
    EXPECT_TRUE(QTest::qWaitFor([&] { return QFileInfo(seen).size() > 0; }));
}

TEST_F(CardWriterTest, KeysLeadThroughTheWindow)
{
    for (const char *next : {"ComboBox2", "Button1", "edt1", "Edit2", "Edit3", "Edit5"}) {
        Press(window_, Qt::Key_Return);
        EXPECT_EQ(Focused(), next);
    }
    Press(window_, Qt::Key_Up);
    EXPECT_EQ(Focused(), "Edit3");
}

TEST_F(CardWriterTest, SaysWhyThereIsNoReader)
{
    Settings("special.ini").Remove("devices", "card");
    qputenv("PCSCLITE_CSOCK_NAME", "/nowhere");
    ExpectBox("读写器连接失败！<br>读卡服务（pcscd）没有运行。");
    Click(window_, "连接读卡器");
    qunsetenv("PCSCLITE_CSOCK_NAME");
}

TEST_F(CardWriterTest, AsksBeforeItCloses)
{
    ExpectBox("确定要退出本系统吗？", Answer::Cancel);
    Press(window_, Qt::Key_Escape);
    EXPECT_TRUE(window_.isVisible());
    ExpectBox("确定要退出本系统吗？");
    Click(window_, "退出(Esc)");
    EXPECT_FALSE(window_.isVisible());
}
