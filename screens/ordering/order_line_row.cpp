#include "screens/ordering/order_line_row.h"

#include "core/comma_text.h"
#include "core/made_row.h"

Row RowOf(const OrderLine &line)
{
    return MakeRow({{"autoid", line.position},
                    {"cpzt", int(line.serving)},
                    {"cpztmc", ServingStateName(line.serving)},
                    {"cccs", line.hurries ? SqlValue(line.hurries) : SqlValue(std::nullopt)},
                    {"cpmc", line.name},
                    {"cpdw", line.unit},
                    {"cpdj", line.price},
                    {"cpsl", line.quantity},
                    {"cpzje", line.amount},
                    {"is_gift", line.IsGift()},
                    {"is_saved", line.IsSaved()},
                    {"time", line.orderedAt.section(' ', 1)},
                    {"jdr", line.takenBy},
                    {"sftc", bool(line.isSetMenu)},
                    {"to_weigh", line.IsToBeWeighed()},
                    {"cpxlmc", line.categoryName}});
}

Column ServingStateColumn()
{
    Choice names{};
    for (int state = 0; state <= int(ServingState::Returned); ++state)
        names.words << ServingStateName(ServingState(state));
    return {.caption = "状态", .field = "bkkdmx_cpzt", .format = names, .widest = "叫起"};
}

Computed DishWithRequests(const char *name, const char *requests)
{
    return {[=](const Row &line) {
        const QString wishes = ReadCommaText(line.Text(requests)).join("、");
        return line.Trimmed(name) + (wishes.isEmpty() ? "" : "（" + wishes + "）");
    }};
}
