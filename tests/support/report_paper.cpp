/*
 * Turns a report into text that a test can compare: the filled template is saved as a PDF,
 * pdftotext reads it back, and look-alike characters and blanks are evened out.
 */
#include "tests/support/report_paper.h"

#include "core/settings.h"
#include "ui/templates/filled_report.h"

#include <QDir>
#include <QProcess>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <gtest/gtest.h>

void UseShippedTemplates()
{
    const QDir shipped(SHIPPED_TEMPLATES);
    QDir(ProgramFolder()).mkdir("report");
    // A file that is already in the folder stays as it is, since copy doesn't overwrite.
    for (const QString &name : shipped.entryList(QDir::Files))
        QFile::copy(shipped.filePath(name), ProgramFolder() + "/report/" + name);
}

QString TextOfPdf(const QString &path)
{
    QProcess reader;
    reader.start("pdftotext", {"-layout", path, "-"});
    EXPECT_TRUE(reader.waitForFinished() && reader.exitCode() == 0) << reader.readAllStandardError().toStdString();
    // A font draws some characters like the radicals of the same shape, and a PDF file then names those.
    static const QRegularExpression radical("[\\x{2F00}-\\x{2FDF}]");
    QString text = QString::fromUtf8(reader.readAllStandardOutput());
    // The decomposition of a radical is the ordinary character: ⼈ becomes 人.
    for (qsizetype at = 0; (at = text.indexOf(radical, at)) >= 0; ++at) text.replace(at, 1, text[at].decomposition());
    text.replace("戶", "户"); // that radical stands for the traditional form
    // Line breaks swallow the blanks around them and the empty lines that follow: "a   b  \n\n  c"
    // becomes "a b\nc".
    return text.replace(QRegularExpression(" +"), " ").replace(QRegularExpression(" ?\n[ \n]*"), "\n");
}

QString PrintedText(const ReportData &data, const QString &name)
{
    const QTemporaryDir scratch;
    // Without PICTURES the PDF goes when scratch does, so its text is read before the return.
    const QString path = qEnvironmentVariable("PICTURES", scratch.path()) + '/' + name + ".pdf";
    FilledReport(ReportTemplate::Load(data.templateName), data).SavePdf(path);
    return TextOfPdf(path);
}
