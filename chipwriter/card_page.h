#pragma once

#include "chipwriter/key_panel.h"
#include "chipwriter/reader_panel.h"
#include "ui/forms/tfbaseform.h"

#include <QBoxLayout>

// What the pages of the window share.
struct CardDesk {
    enum Page { Single, KeyFile, Batch }; // in the order of their tabs

    ReaderPanel &reader;
    KeyPanel &keys;
    std::function<void(const QString &)> say; // into the status line
    std::function<void(Page page)> turnTo;
    std::function<void()> close;
};

// A page of the window: its content, and a bar of buttons below.
class CardPage : public TFbaseform {
protected:
    CardPage(const QString &title, const CardDesk &desk);
    // The fields by their names; the keys that lead through the window do so in this order.
    void WalkThrough(const std::vector<std::pair<const char *, QWidget *>> &fields);

    const CardDesk &desk_;
    QVBoxLayout *const content_;
    QHBoxLayout *const bar_;
};
