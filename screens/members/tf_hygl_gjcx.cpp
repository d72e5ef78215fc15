/*
 * Builds a member query from criteria that each have a tick box in front. The constructor lays out
 * the lines through the Add helpers, and each helper gives AddCriterion the fields and a closure
 * that writes their values into query_. Nothing is written while the operator types: on saving,
 * the closures of the ticked lines run, and Ask then returns query_. An unticked line leaves its
 * part of the query untouched.
 */
#include "screens/members/tf_hygl_gjcx.h"

#include "core/tdm.h"
#include "ui/forms/money_edit.h"
#include "ui/forms/option_lists.h"

namespace {

// Starts on the first option, so a criterion has a value as soon as it is ticked.
ChoiceEdit *FirstOf(const std::vector<Option> &options)
{
    auto *choice = new ChoiceEdit(options);
    choice->setCurrentIndex(0);
    return choice;
}

} // namespace

TF_hygl_gjcx::TF_hygl_gjcx() : EditDialog("会员高级查询", "查询条件", "查询(F5)")
{
    const MemberRegister members(DM().db);
    // These helpers keep a reference to the given part of query_ until the dialog is saved, so
    // pass only members of query_, not locals.
    AddContainedText("会员编号", query_.card);
    AddContainedText("会员名称", query_.name);
    AddChoice("会员类型", OptionsOf(members.Types(), "hyjb_bh", "hyjb_mc"),
              [this](const QString &type) { query_.type = type; });
    AddChoice("会员性别", NamedOptions({"男", "女"}), [this](const QString &sex) { query_.sex = sex; });
    AddContainedText("移动电话", query_.mobile);
    AddContainedText("固定电话", query_.phone);
    // The position of the name becomes the enum value: the third name gives MemberState(2). The
    // order of memberStateNames must therefore follow MemberState.
    AddChoice("会员状态", NamedOptions(memberStateNames),
              [this](const QString &state) { query_.state = MemberState(memberStateNames.indexOf(state)); });
    AddContainedText("证件号码", query_.document);
    AddChoice("营销人员", NamedOptions(members.SalesEmployees()),
              [this](const QString &name) { query_.employee = name; });
    NextColumn();
    AddComparison("会员积分", query_.points);
    AddComparison("累计消费", query_.spending);
    AddComparison("卡内余额", query_.balance);
    AddContainedText("联系地址", query_.address);
    AddContainedText("备注信息", query_.remark);
    AddDays("加入日期", query_.joined);
    AddDays("有效日期", query_.expires);
    AddBirthday();

    // The empty string is just a placeholder result, because the answer is in query_.
    OnSave([this] {
        for (const auto &[tick, apply] : criteria_)
            if (tick->Value()) apply();
        return QString();
    });
}

// Needs at least one field, since first() and last() are taken. The first gets the focus, the last
// gets the object name.
void TF_hygl_gjcx::AddCriterion(const QString &caption, const QWidgetList &fields, std::function<void()> apply)
{
    auto *line = new QWidget;
    auto *row = new QHBoxLayout(line);
    row->setContentsMargins(0, 0, 0, 0);
    auto *tick = new TickEdit(caption, false);
    row->addWidget(tick);
    for (QWidget *field : fields) {
        // The bool serves as the stretch factor: 1 for an input, 0 for a label such as "至", which
        // keeps its own width.
        row->addWidget(field, !qobject_cast<QLabel *>(field));
        field->setEnabled(false);
        connect(tick, &QCheckBox::toggled, field, &QWidget::setEnabled);
    }
    fields.last()->setObjectName(caption + "条件");
    // Qt emits toggled before clicked, so the field is already enabled when it gets the focus; a
    // disabled one would not take it. Unlike toggled, clicked stays silent when code sets the
    // tick.
    connect(tick, &QCheckBox::clicked, fields.first(), qOverload<>(&QWidget::setFocus));
    AddWide(line);
    criteria_.emplace_back(tick, std::move(apply));
}

void TF_hygl_gjcx::AddContainedText(const QString &caption, QString &part)
{
    auto *text = new SearchEdit;
    text->setPlaceholderText("包含");
    AddCriterion(caption, {text}, [text, &part] { part = text->Value(); });
}

void TF_hygl_gjcx::AddChoice(const QString &caption, const std::vector<Option> &options,
                             std::function<void(const QString &)> apply)
{
    ChoiceEdit *choice = FirstOf(options);
    AddCriterion(caption, {choice}, [choice, apply = std::move(apply)] { apply(choice->Value()); });
}

void TF_hygl_gjcx::AddComparison(const QString &caption, std::optional<MemberQuery::Comparison> &comparison)
{
    ChoiceEdit *sign = FirstOf(NamedOptions({">", "<", "=", "<>"}));
    MoneyEdit *amount = (new MoneyEdit)->AllowNegative();
    AddCriterion(caption, {sign, amount}, [=, &comparison] {
        // The index is cast to Sign, so the signs above must stand in the order of that enum: "<>"
        // is value 3.
        comparison = {MemberQuery::Comparison::Sign(sign->currentIndex()), amount->Value()};
    });
}

void TF_hygl_gjcx::AddDays(const QString &caption, std::optional<MemberQuery::Span> &span)
{
    auto *first = new DateEdit, *last = new DateEdit;
    AddCriterion(caption, {first, new QLabel("至"), last}, [=, &span] { span = {first->Value(), last->Value()}; });
}

void TF_hygl_gjcx::AddBirthday()
{
    ChoiceEdit *calendar = FirstOf(NamedOptions(calendarNames));
    auto *first = new DateEdit, *last = new DateEdit;
    for (DateEdit *day : {first, last}) day->setDisplayFormat("MM-dd");
    AddCriterion("出生日期", {calendar, first, new QLabel("至"), last}, [=, this] {
        query_.calendar = calendar->currentIndex();
        // Takes the displayed text, not the date, so the year drops out: 5 March gives "03-05".
        // The format set above is thus part of the query's data.
        query_.birthday = {first->text(), last->text()};
    });
}
