/*
 * Supplies the type, area and seats fields with their checks. AddPlace creates the fields, so it
 * has to run before ReadPlaces or CheckPlace. A type or area added with "+" goes to OfferNew,
 * which selects it only if the field is still empty.
 */
#include "screens/tables/table_form.h"

#include "core/tdm.h"
#include "screens/tables/tfdeskarea.h"
#include "screens/tables/tfdesktype.h"

TableForm::TableForm(const QString &group, const QString &mainButton, TableTypes &types, Areas &areas)
    : EditDialog("", group, mainButton), types_(types), areas_(areas)
{
}

void TableForm::AddPlace(const DiningTable &table)
{
    type_ = AddField("餐台类型：", new ChoiceEdit({}));
    AddButtonBeside(type_, "+", [this] {
        OfferNew(*type_, tfdesktype(types_, nullptr).Run());
    })->setObjectName("newType");
    area_ = AddField("餐台区域：", new ChoiceEdit({}));
    AddButtonBeside(area_, "+", [this] {
        Areas areas(DM().db);
        OfferNew(*area_, tfdeskarea(areas, nullptr).Run());
    })->setObjectName("newArea");
    seats_ = AddField("容纳人数：", new NumberEdit(table.seats));
    AddTextBeside(seats_, "人");
    // Both lists were created empty, so they are filled before a value is selected.
    ReadPlaces();
    type_->SetValue(table.type.code);
    area_->SetValue(table.area.code);
}

// A choice that was made before stays.
void TableForm::OfferNew(ChoiceEdit &field, const std::optional<QString> &code)
{
    if (!code) return;
    // Must be set by the owner, as calling an empty function throws. It comes first so that the
    // lists can hold the new entry when it is selected.
    onNewPlace();
    if (field.Value().isEmpty()) field.SetValue(*code);
}

void TableForm::ReadPlaces()
{
    type_->SetOptions(OptionsOf(types_.ForTables(), "ctlx_bh", "ctlx_mc"));
    area_->SetOptions(OptionsOf(areas_.List(), "ctqy_bh", "ctqy_mc"));
}

void TableForm::CheckPlace(const QString &noType, const QString &noArea)
{
    Required(type_, noType);
    Required(area_, noArea);
    Check(
        seats_, [this] { return seats_->Value() > 0; }, "餐台可容纳人数必须大于零！");
}
