#pragma once

#include "screens/setup_variant.h"

// How the member program shows the schemes that it shares with the front desks.
inline const SetupVariant memberhallSetup{
    .gridKeys = false,
    .fieldKeys = false,
    .uniqueNames = false,
    .helpText = false,
    .specialPrices = false,
    .allMealPeriods = true,
    .specialRateStartsAtOne = true,
    .callsDishesItems = true,
    .asksWhether = true,
    .reportsSavedSettings = true,
    .downloadsSchemes = true,
    .rights = {.memberTypes = {Module::Members, 31, "会员类型设置"},
               .topUpSettings = {Module::Members, 32, "储值折兑设置"},
               .pointsPlans = {Module::Members, 34, "会员积分设置"},
               .packages = {Module::Members, 35, "会员计次设置"},
               .discountPlans = {Module::Members, 33, "优惠方案"}},
};
