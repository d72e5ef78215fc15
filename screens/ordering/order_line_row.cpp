#include "screens/ordering/order_line_row.h"

#include "core/made_row.h"

Row RowOf(const OrderLine &line)
{
    return MakeRow({{"autoid", line.autoid},
                    {"cpzt", int(line.cpzt)},
                    {"cpztmc", ServingStateName(line.cpzt)},
                    {"cccs", line.cccs ? SqlValue(line.cccs) : SqlValue(std::nullopt)},
                    {"cpmc", line.cpmc},
                    {"cpdw", line.cpdw},
                    {"cpdj", line.cpdj},
                    {"cpsl", line.cpsl},
                    {"cpzje", line.cpzje},
                    {"is_gift", line.IsGift()},
                    {"is_saved", line.IsSaved()},
                    {"time", line.kssj.section(' ', 1)},
                    {"jdr", line.jdr},
                    {"sftc", bool(line.sftc)},
                    {"to_weigh", line.IsToBeWeighed()},
                    {"cpxlmc", line.cpxlmc}});
}

Column ServingStateColumn(Footer footer)
{
    Choice names{};
    for (int state = 0; state <= int(ServingState::Returned); ++state)
        names.words << ServingStateName(ServingState(state));
    return {"状态", "bkkdmx_cpzt", names, footer};
}
