#pragma once

#include "chipwriter/card_desk.h"
#include "ui/tfbaseform.h"

// Gives the new key to other programs in a key file, or takes the current one from there.
class KeyFilePage : public TFbaseform {
public:
    explicit KeyFilePage(const CardDesk &desk);
    void Expect(CardKind kind);

private:
    QWidget *MakeNote();
    void Export();
    void Import();

    const CardDesk &desk_;
    QPushButton *export_;
    QWidget *note_;
};
