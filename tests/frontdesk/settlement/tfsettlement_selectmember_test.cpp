/*
 * Tries the dialog in which the cashier finds a member, by typed number, by initials and by
 * contactless card. Choose runs the dialog with a script of keys and returns the member's number,
 * or an empty text if it was left. The card reader is replaced by a file that PutCard writes, and
 * ReadCard waits until a reading is over. The tests cover who may be chosen, in what order matches
 * are listed, and which balance is shown in a branch.
 */
#include "screens/settlement/tfsettlement_selectmember.h"

#include "core/secrets.h"
#include "tests/frontdesk/settlement/settlement_screen_test.h"
#include "tests/support/eventually.h"
#include "tests/support/served_database.h"

#include <QFile>
#include <QtTest/QTest>

namespace {

// A contactless card as it comes from the factory, with this number on it.
QByteArray CardWith(const QByteArray &number)
{
    // 48 bytes of zeros and the 16 bytes from the hex text make a sector of 64, and sixteen of
    // these make 1024 bytes. The number goes to offset 64, the start of the second sector. It
    // overwrites as many bytes as it has, so the size stays the same, and an empty number leaves
    // zeros there.
    const QByteArray sector = QByteArray(48, '\0') + QByteArray::fromHex("FFFFFFFFFFFFFF078069FFFFFFFFFFFF");
    return sector.repeated(16).replace(64, number.size(), number);
}

class MemberChoiceTest : public SettlementScreenTest {
protected:
    // Points the card device at a file in the test's folder. Until PutCard is called the file
    // doesn't exist, which stands for a reader without a card.
    MemberChoiceTest() { dm.special.WriteText("devices", "card", folder.filePath("card")); }
    void PutCard(const QByteArray &card)
    {
        // The file is closed when the method returns, so its bytes are written out before the next
        // reading looks at them.
        QFile file(folder.filePath("card"));
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write(card) == card.size());
    }
    // Nothing when he left the dialog.
    QString Choose(std::function<void(TFsettlement_selectmember &)> act)
    {
        // The script is registered first, since Run comes back only when the dialog is over. A
        // null QString equals an empty text, so tests compare with "" for a dialog that was left.
        WhenShown<TFsettlement_selectmember>(std::move(act));
        const auto choice = TFsettlement_selectmember(dm, MemberPurpose::Payment, {}).Run();
        return choice ? choice->member : QString();
    }
};

// The dialog lives on while the reader works.
void ReadCard(QWidget &dialog)
{
    // F4 starts the reading, and the button counts as the sign that it is over, once it is enabled
    // again. Waiting with qWaitFor keeps the events running; without it the next key could come
    // too early.
    Press(dialog, Qt::Key_F4);
    const QWidget *read = nullptr;
    for (const QPushButton *button : dialog.findChildren<QPushButton *>())
        if (button->text() == "读IC卡 F4") read = button;
    EXPECT_TRUE(QTest::qWaitFor([&] { return read->isEnabled(); }));
}

} // namespace

// Removes one obstacle after the other in the same open dialog: the reader is switched off, has no
// password, finds no card, an empty card and an unknown number. Each change of a setting must
// count at the next reading.
TEST_F(MemberChoiceTest, ACardFindsItsMember)
{
    dm.printer.WriteFlag("five", "usekeyboard", true); // numbers can't be typed
    EXPECT_EQ(Choose([this](TFsettlement_selectmember &dialog) {
                  ExpectBox("请先选择会员信息！");
                  Keys(dialog, "800001");
                  Press(dialog, Qt::Key_F5);
                  ExpectBox("前台设置中未启用IC卡读卡功能。<br>请先进行设置后再使用！");
                  Press(dialog, Qt::Key_F4);

                  dm.printer.WriteFlag("four", "usereader", true);
                  ExpectBox("读卡失败。请先在设置中填写写卡时使用的IC卡密码！");
                  ReadCard(dialog);
                  dm.printer.WriteText("four", "readerpsw", Protect("FFFFFFFFFFFF"));
                  ExpectBox("读卡失败。没有发现IC卡！");
                  ReadCard(dialog);
                  PutCard(CardWith(""));
                  ExpectBox("读卡失败。这张卡上没有卡号！");
                  ReadCard(dialog);
                  // Failed readings must leave nobody chosen, so F5 is still refused.
                  ExpectBox("请先选择会员信息！");
                  Press(dialog, Qt::Key_F5);
                  PutCard(CardWith("999"));
                  ExpectBox("没有找到卡号为[999]的会员！");
                  ReadCard(dialog);
                  // 777 is not a card number of the member but a further number that points to
                  // him. The last reading must find him through it.
                  dm.db.Execute("insert into c_hyzid (m_bh, m_zbh) values ('0000000002', '777')");
                  PutCard(CardWith("777"));
                  ReadCard(dialog);
                  SavePicture(dialog, "TFsettlement_selectmember_card");
                  Press(dialog, Qt::Key_Return);
              }),
              "0000000002");
}

// A key pressed too early must not make a stranger pay.
TEST_F(MemberChoiceTest, NobodyIsChosenBeforeHeWasLookedFor)
{
    EXPECT_EQ(Choose([](TFsettlement_selectmember &dialog) {
                  SavePicture(dialog, "TFsettlement_selectmember_empty");
                  ExpectBox("请先选择会员信息！");
                  Press(dialog, Qt::Key_F5);
                  // With an empty search Enter lists all members, and pressing it again must not
                  // take the first of them.
                  Keys(dialog, "\n\n\n"); // all of them
                  SavePicture(dialog, "TFsettlement_selectmember_all");
                  ExpectBox("请先选择会员信息！");
                  Press(dialog, Qt::Key_F5);
                  // The first Down selects the first row and the next one the second, which is the
                  // member expected below.
                  Press(dialog, Qt::Key_Down);
                  Press(dialog, Qt::Key_Down);
                  Press(dialog, Qt::Key_F5);
              }),
              "0000000002");
}

// A reader types the number and Enter. The guest stands there and wants to know.
TEST_F(MemberChoiceTest, ACardThatCantPaySaysWhy)
{
    dm.db.Execute("update c_hygl set m_yxq = '2020-12-31' where m_kh = '800002'");
    EXPECT_EQ(Choose([](TFsettlement_selectmember &dialog) {
                  // The same words are expected twice: when the number is entered, and again when
                  // F5 tries to take the card all the same.
                  ExpectBox("会员卡[800002]已到期，不能使用！");
                  Keys(dialog, "800002\n");
                  ExpectBox("会员卡[800002]已到期，不能使用！");
                  Press(dialog, Qt::Key_F5);
                  Press(dialog, Qt::Key_Escape);
              }),
              "");
}

TEST_F(MemberChoiceTest, TheWholeCardNumberGoesFirst)
{
    // Three kinds of numbers contain 8000012: the card itself, one with a digit before it, and 150
    // with digits on both sides. If the list were cut before the exact match is put first, the
    // right member could be missing.
    dm.db.Execute("update c_hygl set m_kh = '8000012' where m_kh = '800002'");
    dm.db.Execute("update c_hygl set m_kh = '18000012' where m_kh = '800003'");
    dm.db.Execute(
        // More than are listed.
        "insert into c_hygl (m_bh, m_kh) select 'M' || n, '08000012' || n from generate_series(1, 150) n");
    // The first Enter searches and the second takes the top row, so this passes only if the exact
    // number stands there.
    EXPECT_EQ(Choose([](TFsettlement_selectmember &dialog) { Keys(dialog, "8000012\n\n"); }), "0000000002");
    EXPECT_EQ(Choose([](TFsettlement_selectmember &dialog) {
                  Keys(dialog, "LNS"); // initials
                  Press(dialog, Qt::Key_Escape);
              }),
              "");
}

// A branch's till exchanges the members by itself, so that they are told what they really have.
TEST_F(MemberChoiceTest, ABalanceIsTheHeadOfficesOrTellsItsAge)
{
    ServedDatabase office;
    // The balance is changed at the head office only, so the till can't show 564.1 unless it
    // fetched it.
    office.db->Execute("update c_hygl set m_knje = 564.1 where m_kh = '800001'");
    LinkSettings link = office.Link();
    link.Update = true;
    JoinChain(dm.db, link);
    Main();
    // The exchange goes on beside the test. Waiting for its time stamp makes sure that it is
    // complete before the dialog is opened.
    EXPECT_TRUE(Eventually([&] { return Value("select count(*) from c_bdxx where bdxx_gxsj is not null") == "1"; }));

    // Opens the dialog, selects the member and looks for a label that begins with the text. The
    // beginning is enough, because a date or more may follow it.
    const auto shown = [this](const QString &text) {
        Choose([&](TFsettlement_selectmember &dialog) {
            Keys(dialog, "800001");
            Press(dialog, Qt::Key_Down);
            SavePicture(dialog, "TFsettlement_selectmember_age");
            EXPECT_TRUE(std::ranges::any_of(dialog.findChildren<QLabel *>(), [&](const QLabel *label) {
                return label->text().startsWith(text);
            })) << qPrintable(text);
            Press(dialog, Qt::Key_Escape);
        });
    };
    shown("564.1");
    // With the office gone and the last exchange a day old, the dialog has to say up to when its
    // balance holds.
    office.Stop();
    dm.db.Execute("update c_bdxx set bdxx_gxsj = now() - interval '1 day'");
    shown("余额截至");
}
