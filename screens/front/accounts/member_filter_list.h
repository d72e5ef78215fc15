#pragma once

#include "ui/forms/entry_fields.h"
#include "ui/forms/tfbaseform.h"

class Grid;

// The usable members, searched with every key.
class MemberFilterList : public TFbaseform {
public:
    explicit MemberFilterList(Database &db);

    std::optional<Option> Run(); // an empty code: every member

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void Search();
    void Choose();

    Database &db_;
    TextEdit *search_;
    Grid *members_;
    Option chosen_;
};
