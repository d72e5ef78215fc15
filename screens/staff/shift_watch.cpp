/*
 * While it lives, an error that equals the handed-over text opens the login dialog and counts as
 * dealt with, even if he cancels; other errors are left alone.
 */
#include "screens/staff/shift_watch.h"

#include "core/at_work.h"
#include "screens/staff/tf_u_dl.h"
#include "ui/forms/commands.h"

ShiftWatch::ShiftWatch(const QString &module)
{
    RemedyErrorsWith([module](const QString &error) {
        const bool hasHandedOver = error == HandedOverText(DM().login);
        if (hasHandedOver) ShowErrorsOf([&] { TF_U_dl(module, error).Run(); });
        return hasHandedOver;
    });
}

ShiftWatch::~ShiftWatch() { RemedyErrorsWith({}); }
