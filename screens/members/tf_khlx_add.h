#pragma once

#include "screens/members/scheme_dialog.h"

// One member type. The plans that it names can be made on the spot.
class TF_khlx_add : public SchemeDialog {
public:
    TF_khlx_add(Database &db, const Row *row, const SetupVariant &variant); // no row: a new one

private:
    struct Plans {
        QString what, none; // "优惠方案", and the entry for having none
        Right right;
        std::function<std::vector<Option>()> inUse;
        std::function<std::optional<QString>()> add;
    };
    ChoiceEdit *AddPlans(const Plans &plans, const QString &chosen);
};
