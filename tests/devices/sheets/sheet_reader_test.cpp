/*
 * Reads workbooks in both Excel formats, files of our own SheetWriter and broken ones. Captions
 * come from the header, and the rows after it are reached by Text from index 0 or, for the
 * samples, from 1. A file that can't be read must end in a message, which RefusalOf catches as
 * text. SheetCells, which holds the cells, is filled directly to reach its limits.
 */
#include "devices/sheets/sheet_reader.h"

#include "devices/sheets/sheet_writer.h"
#include "tests/support/refusal.h"

#include <QFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <random>

namespace {

// One workbook of two sheets, as LibreOffice stores it in both ways.
const QStringList samples = {SAMPLE_SHEETS "/sample.xls", SAMPLE_SHEETS "/sample.xlsx"};

// Goes one column past the four captions; a cell that isn't there reads as an empty text.
QString RowOf(const SheetReader &sheet, int row)
{
    QStringList texts;
    for (int column = 0; column < 5; ++column) texts << sheet.Text(row, column);
    return texts.join('|');
}

} // namespace

TEST(SheetReader, ReadsTextsNumbersDatesAndFormulasOfTheFirstSheet)
{
    for (const QString &sample : samples) {
        SCOPED_TRACE(sample.toStdString());
        const SheetReader sheet(sample);
        EXPECT_EQ(sheet.Captions().join('|'), "会员卡号|会员姓名|卡内余额|出生日期");
        EXPECT_EQ(RowOf(sheet, 1), "000123|张三|12.5|1990-05-17|");
        EXPECT_EQ(RowOf(sheet, 2), "13800138000|张三丰|0.3|-7|"); // two formulas, and a number in red
        EXPECT_EQ(RowOf(sheet, 3), "||||");
        // Too long for one record of an .xls file, so it runs on into further ones, and it changes
        // from one-byte to two-byte characters on the way.
        EXPECT_EQ(sheet.Text(4, 1), QString(9000, 'a') + QString(3000, QChar(u'长')));
        EXPECT_EQ(sheet.Text(4, 4), "end");
        // The empty row 3 counts, because row 4 has content.
        EXPECT_EQ(sheet.RowCount(), 5);
    }
}

TEST(SheetReader, ReadsWhatWeExport)
{
    const QTemporaryDir folder;
    SheetWriter writer;
    writer.AddHeader({"基本信息", "", "其它"}); // goes over several columns
    for (int i = 0; i < 3000; ++i) writer.AddRow({{"会员" + QString::number(i)}, {QString::number(i) + ".50", true}});
    writer.AddRow({{"合计：3000"}, {"4500000", true}}); // nobody is called that, and nobody has so much
    writer.Save(folder.filePath("a.xls"));
    const SheetReader sheet(folder.filePath("a.xls"));
    // Neither the header nor the total at the end counts as a row.
    ASSERT_EQ(sheet.RowCount(), 3000);
    for (int i = 0; i < 3000; ++i) ASSERT_EQ(RowOf(sheet, i), QString("会员%1|%1.5|||").arg(i));
}

TEST(SheetReader, ACutDamagedOrForeignFileGivesAMessageAtWorst)
{
    const QTemporaryDir folder;
    const auto refusalOf = [&](const QByteArray &bytes) {
        QFile file(folder.filePath("a.xls"));
        EXPECT_TRUE(file.open(QIODevice::WriteOnly));
        file.write(bytes);
        file.close();
        return RefusalOf([&] { SheetReader{file.fileName()}; });
    };
    EXPECT_EQ(refusalOf("卡号,姓名\n"), "该文件不是Excel电子表格！");
    // This can be opened but has no end, so reading until the end would never return.
    EXPECT_EQ(RefusalOf([] { SheetReader{"/dev/zero"}; }), "文件不存在或无法打开！");

    // A fixed seed, so a failure comes back in the next run.
    std::mt19937 random(1);
    for (const QString &sample : samples) {
        QFile file(sample);
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        const QByteArray whole = file.readAll();
        // The cuts stop 600 bytes before the end; up to there a shortened file must be refused.
        for (qsizetype size = 4; size < whole.size() - 600; size += 211)
            EXPECT_NE(refusalOf(whole.left(size)), "") << size;
        for (int round = 0; round < 400; ++round) {
            QByteArray damaged = whole;
            const qsizetype reach = round % 2 ? whole.size() : 3000; // the tables stand at the front
            // About one byte in three becomes zero, the others a random value.
            for (int i = 0; i < 8; ++i) damaged[qsizetype(random() % reach)] = char(random() % 3 ? random() : 0);
            // The answer doesn't matter, as some damage leaves a readable file. The reader just
            // has to survive it.
            refusalOf(damaged);
        }
    }
}

TEST(SheetReader, AMillionCellsAreEnough)
{
    SheetCells cells;
    // The loop sets 1,000,001 cells, one more than a million.
    EXPECT_TRUE(RefusalOf([&] {
                    for (int cell = 0; cell <= 1'000'000; ++cell) cells.SetText(cell / 100, cell % 100, "1");
                }).contains("100万"));
}

TEST(SheetReader, ALongTextInManyCellsIsRefused)
{
    SheetCells cells;
    const QString text(1 << 20, 'x');
    EXPECT_EQ(RefusalOf([&] {
                  // Adding the space builds a new string for each cell. Copies of the same QString
                  // would share their memory and weigh next to nothing.
                  for (int row = 0; row < 4000; ++row) cells.SetText(row, 0, text + ' ');
              }),
              "文件太大，无法读取！");
}
