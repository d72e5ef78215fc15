#pragma once

#include "screens/front/deposits/deposit_page.h"

// A coat or a bag in a locker, until the guest leaves.
class BelongingsPage : public DepositPage {
public:
    explicit BelongingsPage(tdm &dm);

private:
    void TakeIn() override;
    void TakeOut() override;
    void Remove() override;
};
