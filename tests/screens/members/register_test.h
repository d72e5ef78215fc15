#pragma once

#include "screens/members/tf_hygl.h"
#include "tests/support/hands.h"
#include "tests/support/test_database.h"
#include "ui/forms/boxes.h"
#include "ui/lists/grid.h"

// The member register of one of the two programs, open on the demonstration restaurant.
class RegisterTest : public DataModuleTest {
protected:
    RegisterTest() : DataModuleTest(TestDatabase::Demonstration, &boxes) { LimitWindowsTo({1280, 720}); }

    void Open(const MemberVariant &variant = membersOfMemberhall)
    {
        form = std::make_unique<TF_hygl>(variant);
        form->show();
    }
    template <class Dialog> void Do(const QString &button, std::function<void(Dialog &)> act)
    {
        WhenShown<Dialog>(std::move(act));
        Click(*form, button);
    }
    QString Listed() { return TextsOf(form->GetGrid().GetRows(), "m_kh").join(' '); }
    std::string Of(const QString &card, const QString &columns)
    {
        return Value("select concat_ws('|', " + columns + ") from c_hygl where m_kh = $1", card)
            .remove(".0000")
            .toStdString();
    }

    static inline BoxPrompts boxes;
    std::unique_ptr<TF_hygl> form;
};
