/*
 * Reads and writes template files and judges whether a paper can be used. Load splits the file
 * into its paper line and the HTML after it, and accepts it only if both are sound; Save joins
 * them again in the same form. ReadPaper and PaperLine are two sides of one format and must change
 * together. Font and PixelsPerMillimetre give the common measures for layout.
 */
#include "ui/templates/report_template.h"

#include "core/error.h"
#include "core/settings.h"
#include "core/whole_file.h"

#include <QFile>
#include <QRegularExpression>
#include <QScreen>

namespace {

constexpr double longestSide = 1000, leastRoom = 20; // millimetres

QString PathOf(const QString &fileName) { return ProgramFolder() + "/report/" + fileName; }

std::optional<Paper> ReadPaper(const QString &line)
{
    // Every N becomes a group for an unsigned number such as 80 or 9.5, so a negative margin does
    // not match. The groups count from 1 in the order of the line.
    static const QRegularExpression form(QString("^paper N x N margins N N N N$").replace("N", "(\\d+(?:\\.\\d+)?)"));
    // simplified() removes the line end and joins repeated spaces.
    const QRegularExpressionMatch found = form.match(line.simplified());
    if (!found.hasMatch()) return {};
    const auto number = [&](int place) { return found.captured(place).toDouble(); };
    return Paper{{number(1), number(2)}, {number(3), number(4), number(5), number(6)}};
}

QString PaperLine(const Paper &paper)
{
    return QString("paper %1 x %2 margins %3 %4 %5 %6\n")
        .arg(paper.size.width())
        .arg(paper.size.height())
        .arg(paper.margins.left())
        .arg(paper.margins.top())
        .arg(paper.margins.right())
        .arg(paper.margins.bottom());
}

} // namespace

bool Paper::HasRoom() const
{
    if (size.width() > longestSide || size.height() > longestSide) return false;
    // A roll skips the height test. For 80 x 0 with margins 4 3 4 8 the inside is 72 wide and -11
    // high, which would otherwise fail.
    return Inside().width() >= leastRoom && (IsRoll() || Inside().height() >= leastRoom);
}

ReportTemplate ReportTemplate::Load(const QString &fileName)
{
    QFile file(PathOf(fileName));
    if (!file.open(QFile::ReadOnly)) throw Error("报表模板[" + fileName + "]不存在，不能打印！");
    const std::optional<Paper> paper = ReadPaper(QString::fromUtf8(file.readLine()));
    const QByteArray html = file.readAll();
    // A file that was cut off lacks the closing tag, and so is refused instead of being printed in
    // part.
    const bool isWhole = html.isValidUtf8() && html.trimmed().endsWith("</html>");
    if (!paper || !paper->HasRoom() || !isWhole) throw Error("报表模板[" + fileName + "]已经损坏，不能打印！");
    return {fileName, *paper, QString::fromUtf8(html)};
}

void ReportTemplate::Save() const
{
    const QByteArray bytes = (PaperLine(paper) + html).toUtf8();
    WholeFile file(PathOf(fileName));
    // The order matters: commit runs only when all bytes were written.
    if (!file.open(QFile::WriteOnly) || file.write(bytes) != bytes.size() || !file.commit())
        throw Error("报表模板[" + fileName + "]保存失败，原有格式没有改变！");
}

QFont ReportTemplate::Font()
{
    QFont font("宋体", 10);
    // Otherwise digits behind a letter get shapes that nobody can search for in a PDF file.
    font.setStyleStrategy(QFont::PreferNoShaping);
    return font;
}

// Qt lays out rich text in the screen's pixels.
double ReportTemplate::PixelsPerMillimetre() { return QGuiApplication::primaryScreen()->logicalDotsPerInchY() / 25.4; }
