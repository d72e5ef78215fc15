#pragma once

#include "stockroom/common/line_grid.h"
#include "stockroom/common/stock_form.h"
#include "stockroom/documents/document_header.h"
#include "stockroom/documents/tf_djxx.h"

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
    void TakePlan();
    void TakeDocument(StockDocumentType::Code type);
    bool IsReturnOfTaken() const; // the type may be chosen before or after the document
    void FollowTaken();
    void LeaveOutReturned();
    void Import();
    void Print();
    std::optional<StockEntry> Post(); // as it was stored; nothing when the operator has noticed a slip
    void Savedj();

    const DocumentProfile &profile_;
    Settings settings_{"SysSetup.ini"};
    DocumentHeader *header_;
    TextEdit *code_;
    LineGrid *lines_;
    QPushButton *source_ = nullptr; // a transfer has none
    // Where the lines come from:
    std::optional<TF_djxx::Chosen> taken_;
    QString plan_;
    QCheckBox *printsOnSaving_;
    bool wasShown_ = false;
};

} // namespace stockroom
