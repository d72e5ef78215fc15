/*
 * A pick field that opens MemberFilterList and reports a change of member through onChanged.
 * Picking and clearing both go through Take, so the owner hears of either.
 */
#include "screens/front/accounts/member_filter_edit.h"

#include "screens/front/accounts/member_filter_list.h"
#include "ui/forms/commands.h"

#include <QKeyEvent>

MemberFilterEdit::MemberFilterEdit(Database &db)
    : PickEdit({}, [this, &db]() -> std::optional<Option> {
          // Take has already stored the member, so the picker answers with nothing even after a
          // choice. A cancelled list leaves the field alone, while an empty Option from it clears
          // the field.
          if (const auto member = MemberFilterList(db).Run()) Take(*member);
          return {};
      })
{
    setObjectName("MemberFilter");
    setPlaceholderText("所有会员");
    setFixedWidth(130);
}

void MemberFilterEdit::Take(const Option &member)
{
    SetValue(member);
    onChanged();
}

void MemberFilterEdit::keyPressEvent(QKeyEvent *event)
{
    // Either key drops the whole member at once, not a single character.
    if (event->key() == Qt::Key_Delete || event->key() == Qt::Key_Backspace) RunCommand([this] { Take({}); });
    else PickEdit::keyPressEvent(event);
}
