/*
 * Builds the card writer's window and wires its parts together. The pages share one desk that
 * holds the reader, the keys and callbacks with which a page reports a result, switches the tab or
 * closes the window. A kind of card chosen at the reader passes from there to the keys and to two
 * of the pages.
 */
#include "chipwriter/tfbatwritecard.h"

#include "chipwriter/batch_page.h"
#include "chipwriter/key_file_page.h"
#include "chipwriter/single_page.h"
#include "ui/forms/boxes.h"
#include "ui/forms/shown_text.h"

#include <QTabBar>
#include <QTabWidget>

// desk_ has to stay the last field declared, because it dereferences the panels built before it.
// The reader's callback reaches it through `this`, so it may only run once desk_ exists.
TFBatWriteCard::TFBatWriteCard()
    : TFbaseform("读写卡软件 V1"), status_(new ShownText),
      reader_(new ReaderPanel([this](const QString &text) { desk_.say(text); })), keys_(new KeyPanel),
      pages_(new QTabWidget), desk_{*reader_, *keys_,
                                    [this](const QString &text) {
                                        status_->setText(text);
                                        status_->repaint(); // a card may keep the program busy now
                                    },
                                    [this](CardDesk::Page page) { pages_->setCurrentIndex(page); },
                                    [this] { reject(); }}
{
    SetBoxCaption(*this, "提示");
    auto *single = new SinglePage(desk_);
    auto *keyFile = new KeyFilePage(desk_);
    for (TFbaseform *page : std::initializer_list<TFbaseform *>{single, keyFile, new BatchPage(desk_)})
        pages_->addTab(page, page->windowTitle());
    pages_->tabBar()->setFocusPolicy(Qt::NoFocus);
    // The page pointers are captured by value, since these locals are gone by the time a kind is
    // chosen.
    reader_->OnKindChosen([=, this](CardKind kind) {
        keys_->Expect(kind);
        single->Expect(kind);
        keyFile->Expect(kind);
    });
    for (QWidget *field : reader_->Fields() + keys_->Fields()) WalkWithKeys(field);

    auto *content = new QVBoxLayout;
    content->setContentsMargins(24, 12, 24, 16);
    content->setSpacing(14);
    content->addWidget(reader_);
    content->addWidget(keys_);
    content->addWidget(pages_);

    auto *statusBar = new QWidget;
    statusBar->setObjectName("statusBar");
    auto *statusLine = new QHBoxLayout(statusBar);
    statusLine->setContentsMargins(24, 8, 24, 8);
    status_->setObjectName("stb");
    status_->setMinimumHeight(status_->fontMetrics().lineSpacing() + 4); // also while it is empty
    statusLine->addWidget(status_, 1);

    auto *all = new QVBoxLayout(this);
    all->setContentsMargins(0, 0, 0, 0);
    all->setSpacing(0);
    all->setSizeConstraint(QLayout::SetFixedSize);
    all->addLayout(content);
    all->addWidget(statusBar);
    reader_->Fields()[1]->setFocus();
}

void TFBatWriteCard::reject()
{
    // The desk's closing callback ends here too. Any answer but Confirmed leaves the window open.
    if (ShowLeaveBox("确定要退出本系统吗？", "系统提示") == BoxAnswer::Confirmed) TFbaseform::reject();
}
