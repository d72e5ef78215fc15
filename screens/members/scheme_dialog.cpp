/*
 * Holds what the scheme dialogs share: a pair of state buttons, a route for Enter and an optional
 * check for unique names. Field keys are off after construction and come on in RouteEnter, so a
 * derived dialog calls that after adding its fields.
 */
#include "screens/members/scheme_dialog.h"

#include <QRadioButton>

SchemeDialog::SchemeDialog(const QString &title, const QString &group, const QString &cancelButton,
                           const SetupVariant &variant)
    : TillDialog(title, group, "保存(F5)", cancelButton), variant(variant)
{
    SetFieldKeys(false);
}

QRadioButton *SchemeDialog::AddState(bool isUsable)
{
    auto *usable = AddField("当前状态：", new QRadioButton("可用"));
    auto *stopped = AddFieldBeside(usable, new QRadioButton("禁用"));
    for (QRadioButton *choice : {usable, stopped}) choice->setSizePolicy(QSizePolicy::Maximum, QSizePolicy::Fixed);
    AddTextBeside(usable, {}); // takes the rest of the line
    (isUsable ? usable : stopped)->setChecked(true);
    return usable;
}

void SchemeDialog::RouteEnter(QWidgetList route)
{
    SetFieldKeys(true); // Enter reaches the main button again
    while (route.size() > 1) {
        // Each field keeps a copy of the route that is left. With name, paid, bonus, Enter in name
        // tries paid and then bonus; bonus gets no handler, so Enter there saves. Visibility is
        // tested at the key press, as it may change while the dialog is open.
        QWidget *field = route.takeFirst();
        field->installEventFilter(this);
        OnEnterIn(field, [route] {
            const auto next = std::ranges::find_if(route, &QWidget::isVisible);
            if (next != route.end()) (*next)->setFocus(Qt::TabFocusReason);
        });
    }
}

void SchemeDialog::MustBeUnique(TextEdit *name, std::function<bool(const QString &)> isTaken, const QString &text)
{
    const auto isFree = [=] { return !isTaken(name->Value()); };
    if (variant.uniqueNames) Check(name, isFree, text);
}
