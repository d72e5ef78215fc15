/*
 * Accepts a rate of one half or more at once and has the user confirm a lower one, with its effect
 * spelled out.
 */
#include "screens/discounts/unlikely_rate.h"

#include "ui/forms/boxes.h"

bool IsRateMeant(Rate rate, const QString &what, const QString &field)
{
    const Rate half("0.5");
    if (rate >= half) return true;
    // A rate of 0.1 reads as 10 yuan paid of 100; zero is worded as free instead.
    const QString effect = rate == Rate{} ? "将会免费"
                                          : "原价100元只收" + Money::Whole(100).Times(rate).Shortest() + "元";
    return ShowUnlikelyBox("折扣比例为" + rate.Shortest() + "，表示" + what + effect + "。<br>" + field + "确定设置为" +
                           rate.Shortest() + "吗？") == BoxAnswer::Confirmed;
}
