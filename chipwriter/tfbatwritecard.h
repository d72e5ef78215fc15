#pragma once

#include "chipwriter/card_page.h"

class QLabel;
class QTabWidget;

// The card writer's window: reader and keys above, what is done with them on pages, the last result at the bottom.
class TFBatWriteCard : public TFbaseform {
public:
    TFBatWriteCard();

    void reject() override; // asks first

private:
    QLabel *status_;
    ReaderPanel *reader_;
    KeyPanel *keys_;
    QTabWidget *pages_;
    const CardDesk desk_;
};
