#pragma once

#include "ui/forms/entry_fields.h"

// Enter searches, Down leads on to the list that it searches.
class SearchBox : public TextEdit {
public:
    SearchBox(QWidget &list, std::function<void()> search);

protected:
    void keyPressEvent(QKeyEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;

private:
    QWidget &list_;
    std::function<void()> search_;
};
