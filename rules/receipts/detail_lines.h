#pragma once

#include "core/database.h"
#include "core/settings.h"
#include "rules/receipts/receipt_style.h"
#include "rules/settlement/settlement_line.h"

// A line of a guest's bill, before it is laid out.
struct ReceiptLine {
    QString dish;       // code
    QString mark, name; // the mark of a gift or a return stands before the name
    QString unit;
    Money price, discountedPrice;
    Rate rate;
    Quantity quantity;
    Money amount{}, discountedAmount{}, saving{}; // of the whole quantity
    QString smallCategory, bigCategory;           // names
    QString smallCategoryCode, bigCategoryCode;
    QString table;
    QString orderedAt;
    bool isAdded; // by the house: a fee or a make-up. They come last

    // All lines are made here.
    static ReceiptLine Of(const Row &dish, const QString &mark); // of c_bkkdmx, with its table and its categories
    static ReceiptLine Of(const SettlementLine &line, const QString &mark, Quantity quantity);
    void Reckon(); // the three amounts, from prices and quantity
};

QString MarkOf(LineKind kind); // "[赠]", "[退]"; empty on all else

constexpr int screenNameWidth = 20; // GBK bytes that are kept of a name from the settlement screen

// How bills list their dishes: printer.ini [one].
struct DetailSetting {
    int layout = 0;        // 0 to 2 each order, 3 to 5 each dish once, 6 and 7 only categories
    bool foodback = false; // returned dishes too
    bool byTable = false;
    bool sumsAtLeft = false; // those of the categories; so the previews show them

    static DetailSetting Read(const Settings &printer);
    bool AddsUp() const { return layout >= 3; }
    bool ListsDishes() const { return layout < 6; }
    QString MarkOf(LineKind kind) const; // where returns aren't listed, they need no mark
};

// What is the same and costs the same becomes one line, if the setting says so.
std::vector<ReceiptLine> AddUp(const std::vector<ReceiptLine> &lines, const DetailSetting &setting);

QString ColumnHeadings(const ReceiptStyle &style, const DetailSetting &setting); // empty: there are none
QStringList DetailLines(const std::vector<ReceiptLine> &lines, const ReceiptStyle &style, const DetailSetting &setting);
