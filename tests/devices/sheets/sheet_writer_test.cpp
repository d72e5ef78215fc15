/*
 * Writes .xls files with SheetWriter and reads them back with FreeXL, so that a mistake shared by
 * our own writer and reader can't hide. SheetOnDisk opens one page of a file and hands its cells
 * out as QVariant. The tests cover cell kinds, number formats, the limits of the format and lists
 * that run over several pages.
 */
#include "devices/sheets/sheet_writer.h"

#include "core/error.h"

#include <QFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <freexl.h>

namespace {

// The file as another program reads it.
class SheetOnDisk {
public:
    // The order matters: FreeXL needs an open file to select a page in, and the dimensions are
    // those of the selected page.
    explicit SheetOnDisk(const QString &path, unsigned short page = 0)
    {
        EXPECT_EQ(freexl_open(QFile::encodeName(path), &file_), FREEXL_OK);
        EXPECT_EQ(freexl_select_active_worksheet(file_, page), FREEXL_OK);
        EXPECT_EQ(freexl_worksheet_dimensions(file_, &rows, &columns), FREEXL_OK);
    }
    ~SheetOnDisk() { freexl_close(file_); }

    // Whole numbers come back as double too, so a test needn't know which way a number was stored.
    // An empty cell gives an invalid QVariant.
    QVariant Cell(unsigned row, unsigned short column) const
    {
        FreeXL_CellValue cell;
        EXPECT_EQ(freexl_get_cell_value(file_, row, column, &cell), FREEXL_OK);
        switch (cell.type) {
        case FREEXL_CELL_INT: return double(cell.value.int_value);
        case FREEXL_CELL_DOUBLE: return cell.value.double_value;
        case FREEXL_CELL_TEXT:
        case FREEXL_CELL_SST_TEXT: return QString(cell.value.text_value);
        default: return {};
        }
    }

    unsigned rows = 0;
    unsigned short columns = 0;

private:
    const void *file_ = nullptr;
};

} // namespace

TEST(SheetWriter, OtherProgramsReadWhatItWrites)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("菜品.xls");
    SheetWriter sheet;
    sheet.AddHeader({"名称", "单价", "电话"});
    // The flag true marks a number. The telephone number goes without it and stays text.
    sheet.AddRow({{"宫保鸡丁"}, {"38.50", true}, {"13800000000"}});
    sheet.AddRow({{""}, {"-2", true}, {"名称"}});
    // Marked as numbers, yet 共2行 can't be read as one and stays text, while 12.50% is stored as
    // 0.125.
    sheet.AddRow({{"合计："}, {"共2行", true}, {"12.50%", true}});
    sheet.Save(path);
    // Saving leaves the rows in the writer, and an existing file is replaced, not added to.
    sheet.Save(path); // over the first

    const SheetOnDisk file(path);
    EXPECT_EQ(file.rows, 4u);
    EXPECT_EQ(file.columns, 3);
    const std::vector<QVariantList> expected{
        {"名称", "单价", "电话"}, {"宫保鸡丁", 38.5, "13800000000"}, {{}, -2.0, "名称"}, {"合计：", "共2行", 0.125}};
    for (unsigned row = 0; row < expected.size(); ++row)
        for (unsigned short column = 0; column < 3; ++column)
            EXPECT_EQ(file.Cell(row, column), expected[row][column]) << row << ' ' << column;
}

// The reading library tells no formats, so this looks at the cell's record: its kind, length, row, column and style.
TEST(SheetWriter, OnlyNumbersGivenWithTwoDecimalsAreShownSo)
{
    const QTemporaryDir folder;
    const auto styleOf = [&](const QString &number) {
        SheetWriter sheet;
        sheet.AddRow({{number, true}});
        QFile file(folder.filePath("a.xls"));
        sheet.Save(file.fileName());
        EXPECT_TRUE(file.open(QFile::ReadOnly));
        // The low byte comes first: kind 0203, length 14, row 0, column 0. The two bytes behind
        // them are the style.
        const QByteArray content = file.readAll(), firstCell = QByteArray::fromHex("0302 0e00 0000 0000");
        EXPECT_TRUE(content.contains(firstCell));
        return content.mid(content.indexOf(firstCell) + firstCell.size(), 2);
    };
    // The number of decimals decides, not the value: 0.875 has three and looks like 5, while 12.00
    // below doesn't look like 12.
    for (const char *number : {"12", "-2", "0.875"}) EXPECT_EQ(styleOf(number), styleOf("5")) << number;
    EXPECT_NE(styleOf("12.00"), styleOf("5"));
}

TEST(SheetWriter, TheLargestSheet)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("a.xls"), remark = QString("备注").repeated(1500);
    // Every thousandth row has the whole remark of 3000 characters, the others up to 39. The row
    // number at the end keeps the texts apart: row 1041 is 备1041.
    const auto text = [&](int row) {
        return remark.left(row % 1000 == 0 ? remark.size() : row % 40) + QString::number(row);
    };
    SheetWriter sheet;
    // 65536 rows are the most that a page of an .xls file can hold.
    for (int row = 0; row < 65536; ++row) {
        std::vector<SheetCell> cells{{text(row)}};
        for (int column = 1; column < 8; ++column) cells.push_back({QString::number(row + column), true});
        sheet.AddRow(cells);
    }
    sheet.Save(path);

    const SheetOnDisk file(path);
    EXPECT_EQ(file.rows, 65536u);
    for (int row = 0; row < 65536; ++row) {
        // ASSERT stops at the first wrong row instead of reporting thousands.
        ASSERT_EQ(file.Cell(row, 0), text(row)) << row;
        ASSERT_EQ(file.Cell(row, 7), double(row + 7)) << row;
    }

    // An .xls page ends at 256 columns. Unlike rows, columns don't go on to another page, so Save
    // refuses.
    sheet.AddRow(std::vector<SheetCell>(257, {"one column too many"}));
    EXPECT_THROW(sheet.Save(path), Error);
    // A folder that is missing isn't created.
    EXPECT_THROW(SheetWriter().Save(folder.filePath("no folder/a.xls")), Error);
}

TEST(SheetWriter, ALongListGoesOnOnFurtherPagesUnderItsHeader)
{
    const QTemporaryDir folder;
    const QString path = folder.filePath("a.xls");
    SheetWriter sheet;
    sheet.AddHeader({"序号", "名称"});
    // The repeated header takes one row of a page and leaves 65535 for the list. These 131071 rows
    // fill two pages and put one row on a third.
    for (int row = 1; row <= 2 * 65535 + 1; ++row) sheet.AddRow({{QString::number(row), true}, {"菜品"}});
    sheet.Save(path);

    struct Case {
        unsigned rows;
        double first, last;
    };
    for (unsigned short page = 0;
         const Case &c : {Case{65536, 1, 65535}, Case{65536, 65536, 131070}, Case{2, 131071, 131071}}) {
        const SheetOnDisk file(path, page++);
        ASSERT_EQ(file.rows, c.rows);
        // The header's second cell, the first and last running number, and the name beside the
        // first.
        EXPECT_EQ(QVariantList({file.Cell(0, 1), file.Cell(1, 0), file.Cell(c.rows - 1, 0), file.Cell(1, 1)}),
                  QVariantList({"名称", c.first, c.last, "菜品"}));
    }
}
