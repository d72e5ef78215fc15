#include "screens/catalogue/member_price.h"

void ProposeMemberPrice(MoneyEdit &price, MoneyEdit &memberPrice)
{
    QObject::connect(&price, &QLineEdit::textChanged, &memberPrice,
                     [&price, &memberPrice, proposed = Money{}]() mutable {
                         if (memberPrice.Value() == proposed || memberPrice.Value() == Money{})
                             memberPrice.SetValue(proposed = price.Value());
                     });
}
