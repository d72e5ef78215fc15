/*
 * Runs the dish queries behind pickers and lists. All and InPlaceOf share Find and differ in its
 * condition; Enabled and OnMenu have queries of their own that take no search text.
 */
#include "rules/catalogue/dish_search.h"

#include "core/contains_text.h"

Rows DishSearch::All(const QString &text) const { return Find("true", text, {}); }

Rows DishSearch::InPlaceOf(const QString &dish, const QString &text) const
{
    // Set menus are left out, and a dish with cpxx_sfgq set stays only while cpxx_gqsl is above 0.
    return Find("cpxx_sftcxm = 0 and cpxx_sflsgq = 0 and (cpxx_sfgq = 0 or cpxx_gqsl > 0)", text, dish);
}

Rows DishSearch::Enabled() const
{
    return sql_.Query("select c_cpxx.id, cpxx_bh, cpxx_mc, cpxx_jm, cpxx_dw, cpxx_bzdj, cpxl_mc from c_cpxx "
                      "join c_cpxl on cpxl_bh = cpxx_xlbh where cpxx_sfjy = 0 order by cpxx_bh");
}

Rows DishSearch::OnMenu(const QString &menu) const
{
    return sql_.Query("select c_cpxx.id, cpxx_bh, cpxx_mc, cpxx_jm, cpxx_bzdj, cpxx_hydj, "
                      "cdmx_cpbzdj as menu_price, 1 in (cpxx_sfsjc, cpxx_jjfs) as price_agreed from c_cdmx "
                      "join c_cpxx on cpxx_bh = cdmx_cpbh where cdmx_cdbh = $1 order by cpxx_bh",
                      menu);
}

Rows DishSearch::Find(const QString &condition, const QString &text, const QString &exceptDish) const
{
    // The condition becomes part of the SQL, so it must be fixed text; what the user types goes in
    // as a parameter. Line feeds between the joined fields keep a match from running across two of
    // them: a mnemonic ending in "AB" before a name starting with "12" isn't found by "B1".
    return sql_.Query(
        "select c_cpxx.id, cpxx_bh, cpxx_mc, cpxx_dw, cpxx_bzdj, cpxx_xlbh, cpxx_dlbh, cpxl_mc, cpdl_mc from c_cpxx "
        "join c_cpxl on cpxl_bh = cpxx_xlbh join c_cpdl on cpdl_bh = cpxl_ssdlbh where cpxx_bh <> $2 and " +
            condition +
            " and concat_ws(chr(10), cpxx_jm, cpxx_mc, cpxx_bh, cpxl_mc, cpxx_mc1, cpxx_jm1, cpxx_jm2, cpxx_mc2, "
            "cpxx_txm) ilike $1 order by " +
            WholeFirst("$1", {"cpxx_bh", "cpxx_txm", "cpxx_mc", "cpxx_jm"}) + "cpxx_bh",
        ContainsText(text), exceptDish);
}
