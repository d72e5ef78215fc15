#pragma once

#include <QString>

QString ProductWebsite(); // its address; empty where the settings name none
void OpenProductWebsite();
