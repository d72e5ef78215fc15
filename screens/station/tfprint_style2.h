#pragma once

#include "core/tdm.h"
#include "rules/receipts/receipt_preview.h"
#include "rules/receipts/receipt_styles.h"
#include "ui/forms/tfbaseform.h"

class ChoiceEdit;
class NumberEdit;
class ReceiptView;
class TickEdit;

// Changes, copies and removes the styles of guests' receipts, and shows what they look like.
class tfprint_style2 : public TFbaseform {
public:
    tfprint_style2(tdm &dm, const QString &style, ReceiptLook look);

private:
    // The fields of one item. A column of the dishes has no line.
    struct Cell {
        TickEdit *shown;
        NumberEdit *width, *line, *place;
    };
    QWidget *MakeFields();
    QWidget *MakeGroup(const QString &caption, ReceiptStyle::Item first, ReceiptStyle::Item last);
    NumberEdit *MakeNumber(const QString &name);
    void LoadStyle();
    void ShowChange();
    QString WhyNot() const; // a number is missing; empty when all are there
    ReceiptStyle OnScreen() const;
    ReceiptStyle Checked() const;
    void Save();
    void SaveAs();
    void Remove();

    tdm &dm_;
    ReceiptStyles styles_;
    ReceiptLook look_;
    std::vector<ReceiptLine> samples_;
    ChoiceEdit *names_;
    NumberEdit *width_;
    std::array<Cell, ReceiptStyle::ItemCount> cells_;
    ReceiptView *preview_;
    bool loading_ = false;
};
