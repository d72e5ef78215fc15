#pragma once

#include "screens/tables/table_form.h"

class QTabWidget;

// One table, or on the second tab a whole series of them.
class tfdeskedit : public TFbaseform {
public:
    tfdeskedit(TableSetup &tables, TableTypes &types, Areas &areas, const Row *row); // no row: new ones

    std::optional<QString> Run(); // the code to stand on; nothing when it was cancelled

protected:
    bool event(QEvent *event) override;

private:
    void AddTab(TableForm *form, const QString &caption);

    QTabWidget *tabs_;
    std::vector<TableForm *> forms_;
    QString code_;
};
