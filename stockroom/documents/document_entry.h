#pragma once

#include "stockroom/common/line_grid.h"
#include "stockroom/common/stock_form.h"
#include "stockroom/documents/document_header.h"

namespace stockroom {

// The tab on which one document after the other is entered and saved.
class DocumentEntry : public StockForm {
public:
    explicit DocumentEntry(const DocumentProfile &profile);

    bool MayClose() const; // the operator is asked while there are lines

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;
    void showEvent(QShowEvent *event) override;

private:
    QHBoxLayout *MakeCommandRow();
    void ShowSource();

    void EnterCode();
    void PickGoods();
    void DeleteLine();
    void TakeFromSource();
    void Import();
    void Print();
    StockEntry Post(); // as it was stored
    void Savedj();

    const DocumentProfile &profile_;
    Settings settings_{"SysSetup.ini"};
    DocumentHeader *header_;
    TextEdit *code_;
    LineGrid *lines_;
    QPushButton *source_ = nullptr; // a transfer has none
    QCheckBox *printsOnSaving_;
    bool wasShown_ = false;
};

} // namespace stockroom
