#include "rules/catalogue/dish.h"

#include "core/made_row.h"

DishComponent DishComponent::From(const Row &row)
{
    return {row.Int("cpcf_cflx"),
            row.Text("cpcf_cfbh"),
            row.Amount("cpcf_cfsl"),
            row.Text("name"),
            row.Text("dw"),
            row.Amount("cb"),
            row.Id()};
}

Row DishComponent::AsRow() const
{
    return MakeRow({{"cpcf_cflx", cpcf_cflx},
                    {"cpcf_cfbh", cpcf_cfbh},
                    {"cpcf_cfsl", cpcf_cfsl},
                    {"name", name},
                    {"dw", dw},
                    {"cb", cb},
                    {"id", id}});
}

Dish Dish::From(const Row &row)
{
    return {
        .cpxx_bh = row.Text("cpxx_bh"),
        .cpxx_mc = row.Text("cpxx_mc"),
        .cpxx_mc1 = row.Text("cpxx_mc1"),
        .cpxx_mc2 = row.Text("cpxx_mc2"),
        .cpxx_xlbh = {row.Text("cpxx_xlbh")},
        .cpxx_txm = row.Text("cpxx_txm"),
        .cpxx_dw = row.Text("cpxx_dw"),
        .cpxx_cbj = row.Amount("cpxx_cbj"),
        .cpxx_jgsj = row.Amount("cpxx_jgsj"),
        .cpxx_jjfs = row.Int("cpxx_jjfs"),
        .cpxx_bzdj = row.Amount("cpxx_bzdj"),
        .cpxx_hydj = row.Amount("cpxx_hydj"),
        .cpxx_jsfabh = {row.Text("cpxx_jsfabh")},
        .cpxx_sftcxm = row.Flag("cpxx_sftcxm"),
        .cpxx_sfdytcmx = row.Flag("cpxx_sfdytcmx"),
        .cpxx_sfsjc = row.Flag("cpxx_sfsjc"),
        .cpxx_sfcyzdxf = row.Flag("cpxx_sfcyzdxf"),
        .cpxx_sfxycz = row.Flag("cpxx_sfxycz"),
        .cpxx_sfjy = row.Flag("cpxx_sfjy"),
        .id = row.Id(),
    };
}
