/*
 * Takes the first price times the rate as the floor; a price equal to it passes.
 */
#include "rules/ordering/price_limit.h"

QString WhyTooCheap(Money price, Money firstPrice, Rate lowestRate)
{
    if (price >= firstPrice.Times(lowestRate)) return {};
    return "折扣比例不能低于当前操作员的任意折上限[" + lowestRate.Shortest() + "]！";
}
