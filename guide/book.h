#pragma once

#include <QStringList>

#include <memory>
#include <vector>

struct chmFile;

// The help book, "book.chm".
class Book {
public:
    struct Passage {
        QString heading, names, text; // its names are the heading and what else people call it
    };
    struct Page {
        QString file, title;
        QStringList windows; // that it explains: their titles, or names of programs
        QStringList lines;   // its text
        std::vector<Passage> passages = {};
    };
    struct Term { // of the index; "买单 → 结账" is what else people call it
        QString words, file;
    };
    struct Finding {
        const Page *page;
        QStringList lines;
    };

    explicit Book(const QString &path); // throws when it can't be read

    const std::vector<Page> &Pages() const { return pages_; } // in the order of the contents
    const std::vector<Term> &Terms() const { return terms_; }
    // The page on the first of these windows that has one; the front page when none has.
    QString PageAbout(const QStringList &windows) const;
    // Pages about these words come first, then those with such a heading, then those that mention them. When they
    // stand nowhere, it is the pages whose passages have most in common with them: people ask in their own words.
    std::vector<Finding> Find(const QString &words) const;
    QString Text(const QString &file) const;
    QByteArray Bytes(const QString &file) const; // nothing when there is no such file

private:
    std::vector<Finding> FindPhrase(const QString &phrase) const;
    std::vector<Finding> FindSimilar(const QString &question) const;
    std::vector<Passage> PassagesOf(const Page &page) const;
    std::vector<Term> List(const QString &file) const;

    std::unique_ptr<chmFile, void (*)(chmFile *)> file_;
    std::vector<Page> pages_;
    std::vector<Term> terms_;
};
