/*
 * Shows the book in a window with a list beside the page. Typing in the search field refills the
 * list, through ShowFound or, when the field is empty, ShowContents; choosing an entry leads
 * through Open to PageView::ShowPage. The page view then asks loadResource for its text and
 * pictures, which come from the Book. Window and page view only refer to that book, so it must
 * outlive them.
 */
#include "guide/guide_window.h"

#include "ui/theme/theme.h"

#include <QCollator>
#include <QLineEdit>
#include <QScrollBar>
#include <QSplitter>
#include <QTextBlock>
#include <QTreeWidget>
#include <QVBoxLayout>

namespace {

// Each entry of the list carries its page's file under this role; an empty one marks an entry that
// opens nothing.
constexpr int fileRole = Qt::UserRole;

} // namespace

PageView::PageView(const Book &book) : book_(book)
{
    setObjectName("page");
    document()->setDocumentMargin(16);
    setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn); // so that it takes no room from a picture afterwards
    // Each resize starts the wait anew, so a drag of the window's edge reloads the page once, 100
    // ms after the last change.
    fit_.setSingleShot(true);
    connect(&fit_, &QTimer::timeout, this, [this] {
        // The place is kept as a fraction, because pictures of a new width change the page's
        // height: 300 of 1200 becomes 400 of 1600. The 1 avoids a division by zero when the whole
        // page fits.
        const double place = double(verticalScrollBar()->value()) / std::max(1, verticalScrollBar()->maximum());
        reload();
        verticalScrollBar()->setValue(int(place * verticalScrollBar()->maximum()));
    });
}

void PageView::ShowPage(const QString &file, const QString &words)
{
    // A page already shown is only scrolled, not loaded again.
    if (file != File()) setSource(QUrl(file));
    verticalScrollBar()->setValue(0);
    // The first mention is kept as a fallback; the loop replaces it by the first paragraph that
    // consists of the words alone.
    QTextCursor found = words.isEmpty() ? QTextCursor() : document()->find(words);
    for (QTextCursor next = found; !next.isNull(); next = document()->find(words, next))
        if (next.block().text() == words) { // the heading, which an earlier paragraph may mention
            found = next;
            break;
        }
    // A cursor at the start also removes the selection left by an earlier search.
    if (found.isNull()) return setTextCursor(QTextCursor(document()));
    verticalScrollBar()->setValue(int(document()->documentLayout()->blockBoundingRect(found.block()).top()));
    setTextCursor(found);
}

QVariant PageView::loadResource(int type, const QUrl &name)
{
    // Text has already decoded the page, so the document needn't guess its encoding.
    if (type != QTextDocument::ImageResource) return book_.Text(name.path());
    const QImage picture = QImage::fromData(book_.Bytes(name.path()));
    // The margin is taken off at both sides: a viewport of 700 leaves 700 - 2 * 16 = 668. Smaller
    // pictures keep their size, and a missing one has width 0 and passes as it is.
    const int room = viewport()->width() - 2 * int(document()->documentMargin());
    return picture.width() <= room ? picture : picture.scaledToWidth(room, Qt::SmoothTransformation);
}

void PageView::resizeEvent(QResizeEvent *event)
{
    QTextBrowser::resizeEvent(event);
    fit_.start(100);
}

GuideWindow::GuideWindow(const Book &book)
    : TFbaseform("软件使用指南"), book_(book), search_(new QLineEdit), list_(new QTreeWidget), page_(new PageView(book))
{
    setWindowFlags(Qt::Window);
    setWindowIcon(ThemeIcon("help"));
    search_->setObjectName("search");
    search_->setPlaceholderText("查找，例如：充值 或 cz");
    search_->setClearButtonEnabled(true);
    list_->setObjectName("list");
    list_->setHeaderHidden(true);
    connect(search_, &QLineEdit::textChanged, this, [this](const QString &text) {
        if (text.trimmed().isEmpty()) ShowContents();
        else ShowFound(text.trimmed());
    });
    connect(search_, &QLineEdit::returnPressed, this, [this] {
        // There is always a first entry: ShowContents adds the index and ShowFound adds a message
        // when nothing was found.
        const QTreeWidgetItem *first = list_->topLevelItem(0);
        Open(first->childCount() > 0 ? first->child(0) : first);
    });
    connect(list_, &QTreeWidget::currentItemChanged, this, &GuideWindow::Open);
    // Clicking the entry that is already current changes nothing, so the signal above stays
    // silent; this one brings the reader back to its place.
    connect(list_, &QTreeWidget::itemClicked, this, &GuideWindow::Open);

    auto *left = new QWidget;
    auto *column = new QVBoxLayout(left);
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(search_);
    column->addWidget(list_, 1);
    auto *halves = new QSplitter;
    halves->addWidget(left);
    halves->addWidget(page_);
    // Only the page grows with the window; the list keeps its width.
    halves->setStretchFactor(1, 1);
    halves->setSizes({270, 730});

    auto *all = new QVBoxLayout(this);
    all->addWidget(halves, 1);
    QHBoxLayout *buttons = AddButtonRow(all);
    QPushButton *back = AddButton(buttons, "上一页", [this] { page_->backward(); });
    back->setEnabled(false);
    connect(page_, &QTextBrowser::backwardAvailable, back, &QWidget::setEnabled);
    AddCancelButton(buttons, "关闭(Esc)");
    resize(1000, 680);
    IgnorePageUp(); // it turns the page
    ShowContents();
}

void GuideWindow::ShowAbout(const QStringList &windows)
{
    page_->ShowPage(book_.PageAbout(windows));
    page_->setFocus();
}

QTreeWidgetItem *GuideWindow::AddEntry(QTreeWidgetItem *above, const QString &text, const QString &file)
{
    auto *entry = above ? new QTreeWidgetItem(above, {text}) : new QTreeWidgetItem(list_, {text});
    entry->setData(0, fileRole, file);
    entry->setToolTip(0, text);
    return entry;
}

void GuideWindow::ShowContents()
{
    list_->clear();
    for (const Book::Page &page : book_.Pages()) AddEntry(nullptr, page.title, page.file);
    QTreeWidgetItem *index = AddEntry(nullptr, "索引", {});
    // A copy, since the book's own terms keep their order.
    std::vector<Book::Term> terms = book_.Terms();
    QCollator byReading(QLocale("zh_CN"));
    // Chinese collation puts the terms in the order of their reading, where plain comparison would
    // go by character code.
    std::ranges::stable_sort(terms, [&](const auto &a, const auto &b) { return byReading(a.words, b.words); });
    for (const Book::Term &term : terms) AddEntry(index, term.words, term.file);
}

void GuideWindow::ShowFound(const QString &words)
{
    list_->clear();
    for (const Book::Finding &found : book_.Find(words)) {
        QTreeWidgetItem *entry = AddEntry(nullptr, found.page->title, found.page->file);
        for (const QString &line : found.lines) AddEntry(entry, line, found.page->file);
        entry->setExpanded(true);
    }
    if (list_->topLevelItemCount() == 0) AddEntry(nullptr, "没有找到“" + words + "”，请换一个说法。", {});
}

void GuideWindow::Open(const QTreeWidgetItem *item)
{
    // The current item may be null, which counts as an entry without a file.
    const QString file = item ? item->data(0, fileRole).toString() : QString();
    // Only entries below another one have a place to scroll to. For "买单 → 结账" that is 结账, the
    // heading that stands on the page.
    if (!file.isEmpty()) page_->ShowPage(file, item->parent() ? item->text(0).section(" → ", -1) : QString());
}
