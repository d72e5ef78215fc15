#pragma once

#include "core/money.h"

// A dish on a ticket for the kitchen or for the pass.
struct TicketLine {
    QString dish; // code
    QString name;
    QString category; // small category: decides where it prints
    QString unit;
    QString request;   // how the guests want it
    Quantity quantity; // below 0 when it was returned
    Money price, discountedPrice;
    int hurries = 0; // how often the guests have asked for it

    Money Amount() const { return price.Times(quantity); }
    Money DiscountedAmount() const { return discountedPrice.Times(quantity); }
};
