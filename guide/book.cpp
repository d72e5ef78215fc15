#include "guide/book.h"

#include "core/error.h"
#include "core/pinyin.h"

#include <QRegularExpression>
#include <QStringDecoder>
#include <QTextDocumentFragment>

#include <algorithm>
#include <chm_lib.h>
#include <ranges>

namespace {

QString Name(const Book::Term &term) { return term.words.section(" → ", 0, 0); }

} // namespace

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

std::vector<Book::Finding> Book::Find(const QString &words) const
{
    static const QRegularExpression question("怎么办?|怎样|如何|[?？]");
    const QString about = QString(words).remove(question).trimmed();
    if (about.isEmpty()) return {};
    std::vector<Finding> found = FindMost({about});
    if (!found.empty() || about.at(0).unicode() < 128) return found;
    QStringList pairs;
    for (int place = 0; place + 1 < about.size(); ++place) pairs << about.mid(place, 2);
    return FindMost(pairs);
}

std::vector<Book::Finding> Book::FindMost(const QStringList &pieces) const
{
    const auto count = [&](const QString &text) {
        return std::ranges::count_if(pieces,
                                     [&](const QString &piece) { return text.contains(piece, Qt::CaseInsensitive); });
    };
    const auto countInName = [&](const QString &name) { // a touch screen types no Chinese
        return std::max(count(name), count(MakeMnemonicCode(name)));
    };
    qsizetype most = 0;
    for (const Page &page : pages_)
        for (const QString &line : page.lines) most = std::max(most, count(line));
    const bool isSaid = most > 0 && 2 * most >= pieces.size();
    if (!isSaid) { // a sentence with so little of it is about something else; a heading may fit
        most = 1;
        for (const Term &term : terms_) most = std::max(most, countInName(Name(term)));
    }

    std::vector<Finding> about, withHeading, others;
    for (const Page &page : pages_ | std::views::drop(1)) { // the front page only lists them
        QStringList lines;
        if (isSaid)
            std::ranges::copy_if(page.lines, std::back_inserter(lines),
                                 [&](const auto &line) { return count(line) >= most; });
        const qsizetype mentions = lines.size();
        bool hasHeading = false;
        for (const Term &term : terms_) {
            if (term.file != page.file || countInName(Name(term)) < most) continue;
            hasHeading = true;
            if (std::ranges::none_of(lines, [&](const auto &line) { return line.startsWith(term.words); }))
                lines.insert(lines.size() - mentions, term.words);
        }
        if (countInName(page.title) >= most) about.push_back({&page, lines});
        else if (hasHeading) withHeading.push_back({&page, lines});
        else if (!lines.isEmpty()) others.push_back({&page, lines});
    }
    std::ranges::move(withHeading, std::back_inserter(about));
    std::ranges::move(others, std::back_inserter(about));
    return about;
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
