#include "rules/catalogue/dish.h"

#include "core/made_row.h"

DishComponent DishComponent::From(const Row &row)
{
    return {row.Int("cpcf_cflx"),
            row.Text("cpcf_cfbh"),
            row.Quantity("cpcf_cfsl"),
            row.Text("name"),
            row.Text("dw"),
            row.Amount("cb"),
            row.Id()};
}

Row DishComponent::AsRow() const
{
    return MakeRow({{"cpcf_cflx", kind},
                    {"cpcf_cfbh", code},
                    {"cpcf_cfsl", quantity},
                    {"name", name},
                    {"dw", unit},
                    {"cb", cost},
                    {"id", id}});
}

Dish Dish::From(const Row &row)
{
    return {
        .code = row.Text("cpxx_bh"),
        .name = row.Text("cpxx_mc"),
        .alias1 = row.Text("cpxx_mc1"),
        .alias2 = row.Text("cpxx_mc2"),
        .category = {row.Text("cpxx_xlbh")},
        .barcode = row.Text("cpxx_txm"),
        .unit = row.Text("cpxx_dw"),
        .cost = row.Amount("cpxx_cbj"),
        .minutesToMake = row.Quantity("cpxx_jgsj"),
        .pricing = row.Int("cpxx_jjfs"),
        .standardPrice = row.Amount("cpxx_bzdj"),
        .memberPrice = row.Amount("cpxx_hydj"),
        .hourPlan = {row.Text("cpxx_jsfabh")},
        .isSetMenu = row.Flag("cpxx_sftcxm"),
        .printsParts = row.Flag("cpxx_sfdytcmx"),
        .hasMarketPrice = row.Flag("cpxx_sfsjc"),
        .leftOutOfMinimum = row.Flag("cpxx_sfcyzdxf"),
        .needsWeighing = row.Flag("cpxx_sfxycz"),
        .isStopped = row.Flag("cpxx_sfjy"),
        .id = row.Id(),
    };
}
