#include "screens/tables/table_form.h"

#include "screens/tables/tfdeskarea.h"
#include "screens/tables/tfdesktype.h"
#include "ui/forms/boxes.h"

#include <QRegularExpressionValidator>

TableForm::TableForm(const QString &group, const QString &mainButton, TableTypes &types, Areas &areas)
    : EditDialog("", group, mainButton), types_(types), areas_(areas)
{
}

void TableForm::AddPlace(const DiningTable &table)
{
    type_ = AddField("餐台类型：", new ChoiceEdit({}));
    AddButtonBeside(type_, "+", [this] { OfferNew(*type_, tfdesktype(types_, nullptr).Run()); })->setObjectName("newType");
    area_ = AddField("餐台区域：", new ChoiceEdit({}));
    AddButtonBeside(area_, "+", [this] {
        OfferNew(*area_, tfdeskarea(areas_, nullptr, Areas::WorkedBy::Nobody).Run());
    })->setObjectName("newArea");
    seats_ = AddField("容纳人数：", new NumberEdit(table.ctxx_rnrs));
    AddTextBeside(seats_, "人");
    ReadPlaces();
    type_->SetValue(table.ctxx_ctlxbh);
    area_->SetValue(table.ctxx_ctqybh);
}

// A choice that was made before stays.
void TableForm::OfferNew(ChoiceEdit &field, const std::optional<QString> &code)
{
    if (!code) return;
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

OneTable::OneTable(TableSetup &tables, TableTypes &types, Areas &areas, const Row *row) : TableForm("餐台信息", "保存(F5)", types, areas)
{
    const DiningTable old = row ? DiningTable::From(*row) : DiningTable{.ctxx_bh = tables.ProposeCode()};
    auto *code = AddField("餐台编号：", new CodeEdit(old.ctxx_bh));
    code->setDisabled(row);
    auto *name = AddField("餐台名称：", new TextEdit(old.ctxx_mc));
    AddPlace(old);
    AddNote("注：餐台号建议用三位数字编号，且不要以0开头。以免在使用点菜宝设备时造成不便。");

    const auto isProposal = [=, isNew = !row] { return isNew && code->Value() == old.ctxx_bh; };
    const auto isNameTaken = [=, &tables] { return tables.IsNameTaken(name->Value(), code->Value()); };
    Required(code, "请填写本餐台的编号信息！");
    Check(
        code, [=] { return !code->Value().contains('/'); }, "餐台编号中，不能使用字符[/]！");
    Required(name, "请填写餐台的名称！");
    CheckPlace("请选择本餐台的类型信息！", "请选择本餐台的所属区域信息！");
    if (!row)
        Check(
            code, [=, &tables] { return isProposal() || !tables.IsCodeTaken(code->Value()); }, "该餐台编号已经存在。请检查确认！");
    Check(
        name, [=] { return name->Value() != "吧台零售" || !isNameTaken(); }, "该餐台名称为内置餐台名称。请设置为其它名称！");
    Ask(
        name, [=] { return !isNameTaken(); }, "该餐台名称已经存在。确定要保存吗？");
    OnSave([=, this, &tables, isNew = !row] {
        const DiningTable table{isProposal() ? QString() : code->Value(), name->Value(), type_->Value(), area_->Value(), seats_->Value()};
        return isNew ? tables.Add(table) : tables.Change(table);
    });
}

TableSeries::TableSeries(TableSetup &tables, TableTypes &types, Areas &areas) : TableForm("批量添加", "添加(F5)", types, areas)
{
    const auto addField = [this](const QString &caption, auto *field, const QString &hint) {
        field->setToolTip(hint);
        return AddField(caption, field);
    };
    auto *prefix = addField("台号前缀：", new TextEdit({}, 10), "餐台编号的前缀");
    auto *first = addField("起始数字：", new NumberEdit, "即，从数字几开始指生成指定个数的餐台编号");
    auto *count = addField("餐台个数：", new NumberEdit, "本次生成多少个餐台编号");
    auto *digits = addField("台号长度：", new NumberEdit, "餐台号的前缀和后缀之间的数字位数。长度设置为0，则表示不限制长度。");
    digits->setMaxLength(2);
    auto *skipped = addField("跳过数字：", new TextEdit, "中间用逗号分隔。如，逢4和7跳过，则填写：4,7");
    skipped->setValidator(new QRegularExpressionValidator(QRegularExpression("[0-9,]*"), skipped));
    auto *suffix = addField("台号后缀：", new TextEdit({}, 10), "餐台编号的后缀");
    AddPlace({});
    AddNote("注：批量添加时，餐台名称等同餐台号。");

    Check(
        prefix, [=] { return !prefix->Value().contains('/'); }, "餐台号的前缀中，不能使用字符[/]！");
    Check(
        suffix, [=] { return !suffix->Value().contains('/'); }, "餐台号的后缀中，不能使用字符[/]！");
    Check(
        count, [=] { return count->Value() > 0; }, "自动添加生成的餐台数量必须大于零！");
    Check(
        count, [=] { return count->Value() <= 50; }, "每一次批量添加的餐台数量不能超过50个！");
    CheckPlace("请选择餐台的类型信息！", "请选择餐台的所属区域信息！");
    Ask(
        prefix, [] { return false; }, "[批量添加餐台]操作将会自动产生大量餐台信息。<br>确定要执行本操作吗？");
    OnSave([=, this, &tables] {
        return tables.Add({.prefix = prefix->Value(),
                           .suffix = suffix->Value(),
                           .first = first->Value(),
                           .count = count->Value(),
                           .digits = digits->Value(),
                           .skipped = skipped->Value(),
                           .type = type_->Value(),
                           .area = area_->Value(),
                           .seats = seats_->Value()});
    });
}
