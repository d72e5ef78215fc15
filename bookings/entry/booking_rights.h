/*
 * Names the rights that booking work is checked against, each with its module, its position there
 * and the words for the operator. BookingCommands asks for the first four before it does anything
 * else.
 */
#pragma once

#include "core/rights.h"

namespace bookings::RightTo {

// Positions 7 to 15 are those of the member register.
inline const Right Add{Module::Bookings, 1, "增加预订"};
inline const Right Change{Module::Bookings, 2, "修改预订"};
inline const Right Cancel{Module::Bookings, 3, "取消预订"};
inline const Right Restore{Module::Bookings, 4, "恢复预订"};
inline const Right Export{Module::Bookings, 5, "导出"};
inline const Right Print{Module::Bookings, 6, "打印"};
inline const Right SeeTableStates{Module::Bookings, 16, "房态浏览"};
inline const Right SeeCalls{Module::Bookings, 17, "来电记录"};
inline const Right SendSms{Module::Bookings, 18, "短信群发"};

} // namespace bookings::RightTo
