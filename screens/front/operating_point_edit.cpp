/*
 * Lets a login choose among its operating points, beginning with the one stored in the station's
 * settings, where Remember stores the choice.
 */
#include "screens/front/operating_point_edit.h"

#include "core/station_settings.h"
#include "rules/staff/login.h"
#include "ui/forms/commands.h"

namespace {

const QString builtInPoint = "默认营业站点";

} // namespace

OperatingPointEdit::OperatingPointEdit(const Login &login)
    : ChoiceEdit(OptionsOf(login.Points(), "yyzd_bh", "yyzd_mc"), SystemIni::operatingPoint.In(DM().system).trimmed())
{
    setObjectName("ComboBox2");
    // The stored point isn't among the login's, so a fixed name is tried instead.
    if (currentIndex() < 0) setCurrentText(builtInPoint);
}

void OperatingPointEdit::Remember() const
{
    // Without a chosen entry the stored point stays as it is.
    if (currentIndex() >= 0) ShowErrorsOf([this] { SystemIni::operatingPoint.Store(DM().system, Value()); });
}
