#pragma once

#include "screens/front/deposits/deposit_page.h"

// Bottles that are kept for a guest, who takes them out bit by bit.
class KeptGoodsPage : public DepositPage {
public:
    explicit KeptGoodsPage(tdm &dm);

private:
    void TakeIn() override;
    void TakeOut() override;
    void Remove() override;
};
