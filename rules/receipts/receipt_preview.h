#pragma once

#include "rules/receipt_texts.h"
#include "rules/receipts/detail_lines.h"

// What a receipt shows besides its style and its bill.
struct ReceiptLook {
    ReceiptTexts texts;
    DetailSetting details;
};

enum class PreviewRules { Cut, Whole }; // the dashes between the sections end with the line, or are all shown

// The lines of a made-up receipt.
QStringList ReceiptPreview(const ReceiptStyle &style, const ReceiptLook &look, const std::vector<ReceiptLine> &dishes,
                           PreviewRules rules);
