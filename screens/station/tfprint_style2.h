#pragma once

#include "core/tdm.h"
#include "rules/receipts/receipt_preview.h"
#include "rules/receipts/receipt_styles.h"
#include "screens/station/style_editor.h"

class ReceiptView;

// Changes, copies and removes the styles of guests' receipts, and shows what they look like.
class tfprint_style2 : public StyleEditor {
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
    ReceiptStyle OnScreen() const;

    void FillFields() override;
    void ShowPreview() override;
    bool IsBuiltIn() const override { return styles_.IsBuiltIn(Name()); }
    void Store() override { styles_.Save(Name(), OnScreen(), shown_); }
    void StoreAs(const QString &name) override { styles_.SaveAs(name, OnScreen()); }
    void Delete() override { styles_.Remove(Name()); }

    tdm &dm_;
    ReceiptStyles styles_;
    ReceiptStyle shown_; // as it was stored
    ReceiptLook look_;
    std::vector<ReceiptLine> samples_;
    NumberEdit *width_;
    std::array<Cell, ReceiptStyle::ItemCount> cells_;
    ReceiptView *preview_;
};
