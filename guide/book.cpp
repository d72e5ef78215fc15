/*
 * Reads the help book into pages, index terms and passages when constructed, and answers searches
 * from those alone. The index comes first, then each page of the contents: Text decodes what Bytes
 * fetches, and PassagesOf cuts the lines at the headings that the index knows. Find asks
 * FindPhrase, and turns to FindSimilar only when that has nothing. A Finding points into pages_,
 * which stays as the constructor left it, so it is valid as long as the book.
 */
#include "guide/book.h"

#include "core/error.h"
#include "core/pinyin.h"
#include "core/quantities.h"

#include <QRegularExpression>
#include <QStringDecoder>
#include <QTextDocumentFragment>

#include <algorithm>
#include <chm_lib.h>
#include <cmath>
#include <map>
#include <ranges>

namespace {

// "买单 → 结账" gives "买单"; words without an arrow come back whole.
QString Name(const Book::Term &term) { return term.words.section(" → ", 0, 0); }

} // namespace

Book::Book(const QString &path) : file_(chm_open(path.toLocal8Bit()), chm_close)
{
    if (!file_) throw Error("[软件使用指南]文件不存在，此处无法打开！");
    // Must be filled before the loop below, because PassagesOf looks for headings in terms_.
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
        pages_.back().passages = PassagesOf(pages_.back());
    }
}

QString Book::PageAbout(const QStringList &windows) const
{
    // The windows are the outer loop, so the first window with a page wins, wherever that page
    // stands in the contents.
    for (const QString &window : windows)
        for (const Page &page : pages_)
            if (page.windows.contains(window)) return page.file;
    return pages_.front().file;
}

std::vector<Book::Finding> Book::Find(const QString &words) const
{
    // The 办 is optional, so 怎么 goes as well as 怎么办: "如何充值?" is searched as "充值".
    static const QRegularExpression question("怎么办?|怎样|如何|[?？]");
    const QString about = QString(words).remove(question).trimmed();
    if (about.isEmpty()) return {};
    std::vector<Finding> found = FindPhrase(about);
    // Words that begin with an ASCII character, such as "cz", are a code or a name rather than a
    // question, so they get no search by likeness.
    return !found.empty() || about.at(0).unicode() < 128 ? found : FindSimilar(about);
}

std::vector<Book::Finding> Book::FindPhrase(const QString &phrase) const
{
    const auto holdsIt = [&](const QString &text) { return text.contains(phrase, Qt::CaseInsensitive); };
    const auto isCalledSo = [&](const QString &name) { // a touch screen types no Chinese
        return holdsIt(name) || holdsIt(MakeMnemonicCode(name));
    };
    std::vector<Finding> about, withHeading, others;
    for (const Page &page : pages_ | std::views::drop(1)) { // the front page only lists them
        QStringList lines;
        std::ranges::copy_if(page.lines, std::back_inserter(lines), holdsIt);
        // From here on lines holds headings in front and these mentions behind; the count tells
        // where the headings end.
        const qsizetype mentions = lines.size();
        bool hasHeading = false, isNamedSo = false;
        for (const Term &term : terms_) {
            if (term.file != page.file || !isCalledSo(Name(term))) continue;
            const bool isWhole = SameCode(Name(term), phrase);
            hasHeading = true;
            isNamedSo |= isWhole;
            // A heading that already begins one of the lines isn't listed twice. A whole match
            // goes to the very front, another one behind the headings so far: with one heading and
            // two mentions, 3 - 2 = 1.
            if (std::ranges::none_of(lines, [&](const auto &line) { return line.startsWith(term.words); }))
                lines.insert(isWhole ? 0 : lines.size() - mentions, term.words);
        }
        if (isCalledSo(page.title) || isNamedSo) about.push_back({&page, lines});
        else if (hasHeading) withHeading.push_back({&page, lines});
        else if (!lines.isEmpty()) others.push_back({&page, lines});
    }
    // Each of the three groups keeps the order of the contents, since pages were visited in that
    // order.
    std::ranges::move(withHeading, std::back_inserter(about));
    std::ranges::move(others, std::back_inserter(about));
    return about;
}

std::vector<Book::Finding> Book::FindSimilar(const QString &question) const
{
    constexpr int mostPassages = 3; // of a page
    constexpr double few = 4;       // passages of the book
    // Signs are the single characters, pairs each two neighbours: 会员卡 gives 会, 员, 卡 and 会员, 员卡. No
    // word list is needed to split a Chinese sentence this way.
    QStringList signs(question.begin(), question.end()), pairs;
    for (int place = 0; place + 1 < question.size(); ++place) pairs << question.mid(place, 2);
    // A character that the question repeats would otherwise count again in holders and in every
    // share.
    signs.removeDuplicates();
    pairs.removeDuplicates();
    const auto isIn = [](const QString &text, const QString &piece) {
        return text.contains(piece, Qt::CaseInsensitive);
    };
    double passages = 0;
    std::map<QString, double> holders; // how many passages have it
    for (const Page &page : pages_ | std::views::drop(1))
        for (const Passage &passage : page.passages) {
            ++passages;
            for (const QString &piece : signs + pairs)
                if (isIn(passage.names, piece) || isIn(passage.text, piece)) ++holders[piece];
        }
    const auto share = [&](const QStringList &pieces, const Passage &passage) { // what is in its names counts twice
        double shared = 0;
        for (const QString &piece : pieces) {
            // The rarer, the more it is worth. Of 30 passages, a piece in all 30 gives log2(1 + 1)
            // = 1, one in 2 of them log2(1 + 15) = 4, and 8 if it is in the names.
            const double worth = std::log2(1 + passages / holders[piece]); // 客人 is everywhere and says little
            if (isIn(passage.names, piece)) shared += 2 * worth;
            else if (isIn(passage.text, piece)) shared += worth;
        }
        return shared;
    };

    std::multimap<double, Finding, std::greater<>> byWorth;
    for (const Page &page : pages_ | std::views::drop(1)) {
        std::multimap<double, QString, std::greater<>> headings;
        for (const Passage &passage : page.passages) {
            const double sharedPairs = share(pairs, passage);
            const auto isRareName = [&](const QString &sign) {
                return holders[sign] <= few && isIn(passage.names, sign);
            };
            if (sharedPairs > 0 || std::ranges::any_of(signs, isRareName)) // 券 is a word, 上 says nothing
                headings.emplace(3 * sharedPairs + share(signs, passage), passage.heading);
        }
        if (headings.empty()) continue;
        Finding finding{&page, {}};
        // The map is sorted from the highest worth down, so these are the best headings, and its
        // first key, the best passage, ranks the page.
        for (const auto &[worth, heading] : headings | std::views::take(mostPassages)) finding.lines << heading;
        byWorth.emplace(headings.begin()->first, finding);
    }
    const auto findings = byWorth | std::views::values;
    return {findings.begin(), findings.end()};
}

std::vector<Book::Passage> Book::PassagesOf(const Page &page) const
{
    // A passage starts at a line that is the page's title or, word for word, one of its index
    // terms. Lines before the first such line belong to no passage.
    std::vector<Passage> passages;
    for (const QString &line : page.lines) {
        const auto isHere = [&](const Term &term) { return term.file == page.file && term.words == line; };
        if (line != page.title && std::ranges::none_of(terms_, isHere)) {
            if (!passages.empty()) passages.back().text += line + '\n';
            continue;
        }
        passages.push_back({line, line, {}});
        // With the term "买单 → 结账", the passage under 结账 gets 买单 as a further name, so that a
        // question in either word finds it.
        for (const Term &term : terms_)
            if (term.file == page.file && term.words.endsWith(" → " + line)) passages.back().names += '\n' + Name(term);
    }
    return passages;
}

QString Book::Text(const QString &file) const { return QStringDecoder("GBK")(Bytes(file)); }

QByteArray Book::Bytes(const QString &file) const
{
    chmUnitInfo place;
    // Paths inside the archive start with a slash.
    if (chm_resolve_object(file_.get(), ('/' + file).toUtf8(), &place) != CHM_RESOLVE_SUCCESS) return {};
    QByteArray bytes(qsizetype(place.length), '\0');
    auto *start = reinterpret_cast<unsigned char *>(bytes.data());
    // Keeps only as many bytes as were really read, which may be fewer than the entry's stated
    // length.
    bytes.truncate(chm_retrieve_object(file_.get(), &place, start, 0, bytes.size()));
    return bytes;
}

std::vector<Book::Term> Book::List(const QString &file) const
{
    // Index and contents share this form: a Name directly followed by its Local, the file. The
    // lazy groups stop at the first ending that fits.
    static const QRegularExpression entry(R"re(name="Name" value="(.*?)"><param name="Local" value="(.*?)")re");
    std::vector<Term> terms;
    for (const QRegularExpressionMatch &found : entry.globalMatch(Text(file)))
        terms.push_back({found.captured(1), found.captured(2)});
    return terms;
}
