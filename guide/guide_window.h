#pragma once

#include "guide/book.h"
#include "ui/forms/tfbaseform.h"

#include <QTextBrowser>
#include <QTimer>

class QLineEdit;
class QTreeWidget;
class QTreeWidgetItem;

// A page of the book. Its pictures are as wide as the window lets them be.
class PageView : public QTextBrowser {
public:
    explicit PageView(const Book &book);

    void ShowPage(const QString &file, const QString &words = {}); // scrolls to the words
    QString File() const { return source().path(); }

protected:
    QVariant loadResource(int type, const QUrl &name) override;
    void resizeEvent(QResizeEvent *event) override;

private:
    const Book &book_;
    QTimer fit_;
};

// The help book: contents, index and search at the left, the page at the right.
class GuideWindow : public TFbaseform {
public:
    explicit GuideWindow(const Book &book);

    void ShowAbout(const QStringList &windows);

private:
    void ShowContents();
    void ShowFound(const QString &words);
    void Open(const QTreeWidgetItem *item);
    QTreeWidgetItem *AddEntry(QTreeWidgetItem *above, const QString &text, const QString &file);

    const Book &book_;
    QLineEdit *search_;
    QTreeWidget *list_;
    PageView *page_;
};
