#include "guide/book.h"

#include "core/error.h"

#include <QRegularExpression>
#include <QStringDecoder>
#include <QTextDocumentFragment>

#include <chm_lib.h>

Book::Book(const QString &path) : file_(chm_open(path.toLocal8Bit()), chm_close)
{
    if (!file_) throw Error("[软件使用指南]文件不存在，此处无法打开！");
    terms_ = List("book.hhk");
    static const QRegularExpression windows(R"re(<meta name="windows" content="(.*?)">)re");
    for (const Term &entry : List("book.hhc")) {
        const QString html = Text(entry.file);
        pages_.push_back({
            .file = entry.file,
            .title = entry.words,
            .windows = windows.match(html).captured(1).split(" | ", Qt::SkipEmptyParts),
            .lines = QTextDocumentFragment::fromHtml(html).toPlainText().split('\n', Qt::SkipEmptyParts),
        });
    }
}

QString Book::PageAbout(const QStringList &windows) const
{
    for (const QString &window : windows)
        for (const Page &page : pages_)
            if (page.windows.contains(window)) return page.file;
    return pages_.front().file;
}

QString Book::Text(const QString &file) const { return QStringDecoder("GBK")(Bytes(file)); }

QByteArray Book::Bytes(const QString &file) const
{
    chmUnitInfo place;
    if (chm_resolve_object(file_.get(), ('/' + file).toUtf8(), &place) != CHM_RESOLVE_SUCCESS) return {};
    QByteArray bytes(qsizetype(place.length), '\0');
    auto *start = reinterpret_cast<unsigned char *>(bytes.data());
    bytes.truncate(chm_retrieve_object(file_.get(), &place, start, 0, bytes.size()));
    return bytes;
}

std::vector<Book::Term> Book::List(const QString &file) const
{
    static const QRegularExpression entry(R"re(name="Name" value="(.*?)"><param name="Local" value="(.*?)")re");
    std::vector<Term> terms;
    for (const QRegularExpressionMatch &found : entry.globalMatch(Text(file)))
        terms.push_back({found.captured(1), found.captured(2)});
    return terms;
}
