#pragma once

#include "rules/table_service/bill_merging.h"
#include "ui/forms/tfbaseform.h"

class DraggedBills;

// Groups of bills at the left, those that stand alone at the right. They are linked and parted by dragging.
class tfunique_cut_bills : public TFbaseform {
public:
    tfunique_cut_bills(tdm &dm, const QString &title);

protected:
    void showEvent(QShowEvent *event) override;

private:
    void Load();
    int TargetAtRight(const QPoint &place) const;
    void DragStandalone(const QPoint &place);
    void DropStandalone(const QPoint &place);
    int OtherGroupUnder(const QPoint &place) const; // than that of the dragged bill
    void DragLinked(const QPoint &place);
    void DropLinked(const QPoint &place);
    void Change(const std::function<void()> &operation);

    BillMerging merging_;
    DraggedBills *linked_, *standalone_;
};
