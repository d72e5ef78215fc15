/*
 * Builds a small set of master data through the rule classes and hands the codes they return on to
 * later records: the area and table type from the constructor go into each table, its big category
 * into each small one, and a small category's code into a dish.
 */
#include "tests/support/own_house.h"

#include "rules/catalogue/big_categories.h"
#include "rules/catalogue/dish_categories.h"
#include "rules/catalogue/dishes.h"
#include "rules/tables/areas.h"
#include "rules/tables/table_setup.h"
#include "rules/tables/table_types.h"

OwnHouse::OwnHouse(Database &db) : db_(db)
{
    area = Areas(db).Save({.name = "大厅"});
    tableType = TableTypes(db).Save({.name = "散台", .menu = {"00000000000001"}});
    bigCategory = BigCategories(db).Save({.name = "菜品"});
}

QString OwnHouse::AddCategory(const QString &name) const
{
    return DishCategories(db_).Save({.name = name, .bigCategory = {bigCategory}});
}

QString OwnHouse::AddDish(const QString &category, const QString &name, const char *price) const
{
    // Both prices get the same amount, so a member pays no less for such a dish.
    return Dishes(db_).Add({.name = name,
                            .category = {category},
                            .unit = "份",
                            .standardPrice = Money(price),
                            .memberPrice = Money(price)});
}

QString OwnHouse::AddTable(const QString &name) const
{
    return TableSetup(db_).Save({.name = name, .type = {tableType}, .area = {area}, .seats = 4});
}
