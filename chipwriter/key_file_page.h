#pragma once

#include "chipwriter/card_page.h"

// Gives the new key to other programs in a key file, or takes the current one from there.
class KeyFilePage : public CardPage {
public:
    explicit KeyFilePage(const CardDesk &desk);
    void Expect(CardKind kind);

private:
    QWidget *MakeNote();
    void Export();
    void Import();

    QPushButton *export_;
    QWidget *note_;
};
