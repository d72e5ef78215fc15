#pragma once

#include "ui/forms/tfbaseform.h"

class QVBoxLayout;

// A dialog that lays out its lists and fields itself, above "确定" and "取消".
class ChoiceDialog : public TFbaseform {
protected:
    explicit ChoiceDialog(const QString &title, QWidget *parent = nullptr);

    QVBoxLayout &Page() { return *page_; }
    QHBoxLayout &Bar() { return *bar_; } // left of the two buttons there is room for more
    // After all else, so that Tab reaches them last. Gives "确定".
    QPushButton *AddLastButtons(std::function<void()> confirm);

private:
    QVBoxLayout *page_;
    QHBoxLayout *bar_;
};
