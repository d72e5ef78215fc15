#pragma once

#include "chipwriter/card_page.h"

class QLineEdit;

// Writes a number onto one card, or reads it.
class SinglePage : public CardPage {
public:
    explicit SinglePage(const CardDesk &desk);
    void Expect(CardKind kind);

private:
    void Write();
    void Read();
    void GoOn();

    QLineEdit *number_;
};
