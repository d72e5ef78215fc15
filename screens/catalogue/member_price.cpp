/*
 * Makes a member price follow the standard price for as long as the operator hasn't typed a
 * different one.
 */
#include "screens/catalogue/member_price.h"

void ProposeMemberPrice(MoneyEdit &price, MoneyEdit &memberPrice)
{
    if (memberPrice.Value() != price.Value()) return;
    // From 20 and 20, a standard price of 25 makes the member price 25 as well. Once 22 is typed
    // there, it matches neither the last proposal nor 0 and stays.
    QObject::connect(&price, &QLineEdit::textChanged, &memberPrice,
                     [&price, &memberPrice, proposed = price.Value()]() mutable {
                         if (memberPrice.Value() == proposed || memberPrice.Value() == Money{})
                             memberPrice.SetValue(proposed = price.Value());
                     });
}
