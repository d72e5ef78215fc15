#pragma once

#include "core/rights.h"

// Rights to windows that are opened from several places.
inline const Right billManageRight{Module::FrontDesk, 31, "账单管理"};
inline const Right stationSetupRight{Module::FrontDesk, 37, "前台设置"};
inline const Right soldOutRight{Module::FrontDesk, 44, "菜品沽清管理"};
