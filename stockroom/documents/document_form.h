#pragma once

#include "stockroom/common/unsaved_work.h"
#include "stockroom/documents/document_profile.h"
#include "ui/forms/tfbaseform.h"

class QStackedWidget;

namespace stockroom {

class DocumentEntry;

// Enters documents of one series on its first tab, and lists the stored ones on its second.
class DocumentForm : public TFbaseform, public UnsavedWork {
public:
    explicit DocumentForm(const DocumentProfile &profile);

    void reject() override;
    bool MayClose() const override;

private:
    void ShowQuery(QStackedWidget &tab, const DocumentProfile &profile);

    DocumentEntry *entry_;
};

template <StockSeries series> class DocumentFormOf : public DocumentForm {
public:
    DocumentFormOf() : DocumentForm(DocumentProfile::Of(series)) {}
};
using TF_rk = DocumentFormOf<StockSeries::In>;
using TF_ck = DocumentFormOf<StockSeries::Out>;
using TF_kcdb = DocumentFormOf<StockSeries::Transfer>;

} // namespace stockroom
