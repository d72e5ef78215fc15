#pragma once

#include "chipwriter/card_desk.h"
#include "ui/tfbaseform.h"

class QLineEdit;

// Writes a number onto one card, or reads it.
class SinglePage : public TFbaseform {
public:
    explicit SinglePage(const CardDesk &desk);
    void Expect(CardKind kind);

private:
    void Write();
    void Read();
    void GoOn();

    const CardDesk &desk_;
    QLineEdit *number_;
};
