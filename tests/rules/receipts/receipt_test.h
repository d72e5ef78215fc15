/*
 * Gives the receipt tests a printer that is really a folder, and reads back what was printed there
 * as text. The constructor writes the title, the footers and the print type, which derived
 * fixtures and tests may overwrite before they print. Printed empties the folder as it reads.
 */
#pragma once

#include "core/gbk_text.h"
#include "devices/printing/printers.h"
#include "tests/rules/settlement/settlement_test.h"

#include <QDir>
#include <QRegularExpression>

// Receipts go into a folder. Their time of printing reads "NOW".
class ReceiptTest : public SettlementTest {
protected:
    ReceiptTest()
    {
        dm.printer.WriteNumber("one", "printtype", 1);
        dm.printer.WriteText("one", "printer", folder.path() + "/paper/");
        dm.printer.WriteText("one", "billtitle", "柳岸小馆");
        dm.printer.WriteText("one", "billfooter1", "订座：123456");
        dm.printer.WriteText("one", "billfooter2", "欢迎再来！");
        dm.printer.WriteText("one", "billfooter3", "");
    }

    // What has been printed since the last call, and by which name.
    std::string Printed(const QString &document = "settlement_pos")
    {
        // Files are complete only once the printers are idle. The checks are EXPECTs because a
        // gtest ASSERT can't be used in a function that returns a value.
        EXPECT_TRUE(Printers::WaitUntilIdle(5000));
        const QDir paper(folder.path() + "/paper");
        QString all;
        for (const QString &name : paper.entryList(QDir::Files, QDir::Name)) {
            EXPECT_TRUE(name.startsWith(document)) << name.toStdString();
            QFile file(paper.filePath(name));
            EXPECT_TRUE(file.open(QFile::ReadOnly));
            all += GbkText(file.readAll());
            // With PICTURES set, the papers are kept in that folder under the test's name.
            if (const QString pictures = qEnvironmentVariable("PICTURES"); !pictures.isEmpty())
                file.copy(pictures + '/' + testing::UnitTest::GetInstance()->current_test_info()->name() + '-' + name);
            file.remove();
        }
        // Only a time behind one of these two labels is replaced, so stored times such as 寄存时间 are
        // still compared.
        static const QRegularExpression time("(打印:|打印时间：)\\d{4}-\\d\\d-\\d\\d \\d\\d:\\d\\d");
        return all.replace(time, "\\1NOW").toStdString();
    }
};

inline std::string Lines(const QStringList &lines) { return (lines.join('\n') + '\n').toStdString(); }
inline QString Blanks(int count) { return QString(count, ' '); }
inline const QString rule32 = QString(32, '-');
