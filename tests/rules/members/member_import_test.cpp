/*
 * Tests the import of members from a sheet. The helper writes the rows to a real file, reads it
 * back, and calls ImportSome until the import is done, collecting a line for each row handled and
 * the summary. One test looks at good and bad rows, the other at the number of statements.
 */
#include "rules/members/member_import.h"

#include "devices/sheets/sheet_writer.h"
#include "tests/rules/members/members_test.h"

namespace {

// Imports these rows, whose cells are parted by "|"; gives the lines for the operator.
QStringList Import(tdm &dm, const QStringList &rows)
{
    const QStringList captions = {"会员卡号", "会员姓名", "会员类型", "卡内余额", "会员积分", "出生日期", "会员状态"};
    SheetWriter writer;
    writer.AddHeader(captions);
    for (const QString &row : rows) {
        std::vector<SheetCell> cells;
        // A row may have fewer cells than there are captions; the missing ones count as not filled
        // in.
        for (const QString &text : row.split('|')) cells.push_back({text});
        writer.AddRow(cells);
    }
    writer.Save(ProgramFolder() + "/members.xls");
    const SheetReader sheet(ProgramFolder() + "/members.xls");
    MemberImport::Columns columns;
    // For each field the import knows, this is its place in the sheet, or -1 if the sheet lacks
    // that caption.
    for (const QString &field : MemberImport::Captions()) columns << int(captions.indexOf(field));
    MemberImport import(dm.db, membersOfMemberhall, sheet, columns);
    QStringList lines;
    while (!import.IsDone()) lines << import.ImportSome();
    return lines << import.Summary();
}

} // namespace

TEST_F(MemberRulesTest, AnImportNamesBadRowsAndKeepsTheGoodOnes)
{
    dm.db.Execute("alter table c_hygl add check (m_mc <> '拒绝')"); // what only the server can tell
    const QStringList lines = Import(dm, {"a1|张三|普通卡|1,200.50|7|农历1990/5/7|挂失", "A1|重复", "800001", "",
                                          "|无卡", "2||银卡", "3|||-5", "4|||||1990-02-30", "5|拒绝", "6"});
    // Card numbers are compared without regard to case, so A1 repeats a1. The empty row gives no
    // line and counts neither as imported nor as failed, but it is counted in the row number: with
    // the captions as row 1, the row without a card is row 6.
    EXPECT_EQ(lines.mid(0, 7),
              QStringList(
                  {"导入会员：a1成功", "导入会员：A1失败，失败原因：该会员卡号已经存在",
                   "导入会员：800001失败，失败原因：该会员卡号已经存在", "导入会员：失败，失败原因：第6行没有会员卡号",
                   "导入会员：2失败，失败原因：会员类型[银卡]不存在", "导入会员：3失败，失败原因：卡内余额[-5]不正确",
                   "导入会员：4失败，失败原因：出生日期[1990-02-30]不正确"}));
    // The server's refusal of this row must not take the rows around it along; a1 and 6 are both
    // stored.
    EXPECT_TRUE(lines.value(7).startsWith("导入会员：5失败"));
    EXPECT_EQ(lines.last(), "导入会员完成；导入成功2个，导入失败7个");
    // Row 6 shows the defaults: the card serves as name, and the type is the one ending in 1. In
    // a1 the prefix 农历 sets the calendar to 1 and the date is rewritten as 1990-05-07.
    EXPECT_EQ(
        All("m_kh, m_mc, right(m_lxbh, 1), m_knje, m_jf, m_csrq_zt, m_csrq, m_zt", "c_hygl where m_bh > '0000000004'"),
        "a1|张三|2|1200.5000|7|1|1990-05-07|3; 6|6|1|0|0|0||0");
    // There is one row only, since member 6 has no balance to record.
    EXPECT_EQ(All("hycz_sjcrje, hycz_dqje, hycz_fkfs, hycz_bz, length(hycz_rq)", "c_hyczjl"),
              "1200.5000|1200.5000||导入会员时的余额|19");
    EXPECT_EQ(All("hycz_czje, hycz_lx", "c_hyczjl"), "0|导入余额") << "nobody paid it here";
    EXPECT_EQ(All("hyjfjl_dqjf, hyjfjl_bz", "c_hyjfjl"), "7|导入会员时积分");
}

TEST_F(MemberRulesTest, AnImportNeedsNoStatementForEachRow)
{
    QStringList rows;
    for (int card = 1; card <= 1000; ++card) rows << QString("%1|会员%1||10|1").arg(card);
    // A thousand members with balance and points in at most 80 statements is possible only if rows
    // are checked and written in batches.
    EXPECT_LE(Statements([&] { EXPECT_EQ(Import(dm, rows).last(), "导入会员完成；导入成功1000个，导入失败0个"); }), 80);
}
