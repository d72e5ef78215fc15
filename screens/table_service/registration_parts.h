#pragma once

#include "rules/table_service/front_screens.h"

class QCheckBox;
class QWidget;

// What the windows that register guests have in common.
QString RegistrationTitle(const RegistrationTask &task);
QWidget *MakeTableFacts(const RegistrationTask &task); // throws when the table is gone
QCheckBox *MakeOrderNextTick();                        // as it was left the last time
