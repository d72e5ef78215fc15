#pragma once

#include "rules/table_service/front_screens.h"
#include "tapfront/tables/tfpub_select.h"
#include "ui/forms/entry_fields.h"

namespace tapfront {

// Registers the guests of one table. Its two main buttons say whether they order next.
class tfopentable_one : public TFbaseform {
public:
    explicit tfopentable_one(const RegistrationTask &task);

    RegistrationEnd Run();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override; // Enter in the last field

private:
    QLayout *MakeFields();
    QLayout *MakeButtons();
    PickEdit *MakeStaffField(TFpub_select::Mode mode, const QString &codes);
    Option Named(const QStringList &codes) const; // in the order of the staff list
    void Save(bool orderNext);
    void SaveAsLastTime();

    const RegistrationTask &task_;
    const Rows employees_;
    QLineEdit *guests_;
    PickEdit *waiters_, *manager_;
    RegistrationEnd end_ = RegistrationEnd::Cancelled;
};

} // namespace tapfront
