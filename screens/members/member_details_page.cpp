/*
 * Lays out the further fields of a member and carries them both ways: Show puts a stored member
 * into the widgets and Fill writes them back into an entry. Three ticks switch the fields beside
 * them on and off. An unticked birthday or expiry is saved as an empty text, whatever date its
 * disabled field holds. The sub-card numbers are not shown on the page itself; they live in
 * subCards_ and are edited in a small dialog.
 */
#include "screens/members/member_details_page.h"

#include "core/clock.h"
#include "core/tdm.h"
#include "rules/members/member_register.h"
#include "screens/members/photo_box.h"
#include "screens/members/sales_employee_picker.h"
#include "ui/forms/plain_button.h"

#include <QGridLayout>

namespace {

// Put into the birthday field whenever its tick changes, as a starting point for typing.
const QDate usualBirthday(1980, 1, 1);
constexpr int usualValidity = 365; // days

// The first ten characters are the day: "1990-05-06 00:00:00" gives 6 May 1990. An empty text
// gives an invalid date.
QDate DayOf(const QString &stored) { return QDate::fromString(stored.left(10), "yyyy-MM-dd"); }

struct CardNumbersEdit : MemoEdit { // one a line
    using MemoEdit::MemoEdit;
    bool TakesCodes() const override { return true; }
};

// What is typed stays, however the dialog is left.
class SubCardsDialog : public EditDialog {
public:
    explicit SubCardsDialog(const QString &lines)
        : EditDialog("子卡号", "子卡号", "确定"), memo(new CardNumbersEdit(lines))
    {
        memo->setObjectName("Memo1");
        memo->setMinimumHeight(200);
        AddField({}, memo);
        AddTextBeside(memo, "请在左边框中\n输入会员卡号，\n一行一个卡号。");
        OnSave([] { return QString(); });
    }
    // Public so that the opener can read the text after exec, while the dialog still exists.
    MemoEdit *const memo;
};

} // namespace

MemberDetailsPage::MemberDetailsPage()
    : rows_(new QGridLayout(this)), hasBirthday_(new TickEdit("出生日期", false)),
      expires_(new TickEdit("有效期至", false)), hasSubCards_(new TickEdit("该卡有子卡", false)),
      calendar_(new QComboBox), employee_(new TypedChoice), birthday_(new DateEdit), expiry_(new DateEdit),
      joined_(new DateEdit), document_(new CodeEdit), mail_(new CodeEdit({}, 100)), innerNumber_(new CodeEdit),
      address_(new TextEdit), remark_(new TextEdit({}, 500)), photo_(new PhotoBox)
{
    calendar_->addItems(calendarNames);
    employee_->addItems(MemberRegister(DM().db).SalesEmployees());
    QPushButton *pickEmployee = PlainButton("…", [this] {
        if (const auto name = SalesEmployeePicker().Pick()) employee_->setEditText(*name);
        employee_->setFocus();
    });
    pickEmployee->setToolTip("选择营销人员");
    QPushButton *typeSubCards = PlainButton("点击输入子卡号", [this] {
        SubCardsDialog dialog(subCards_);
        dialog.exec();
        subCards_ = dialog.memo->Value();
    });

    rows_->setVerticalSpacing(10); // as above the tabs
    rows_->setHorizontalSpacing(14);
    AddLine(0, 0, hasBirthday_, {birthday_, calendar_});
    AddLine(0, 2, expires_, {expiry_});
    AddLine(1, 0, "证件号码：", {document_});
    AddLine(1, 2, "电子邮件：", {mail_});
    AddLine(2, 0, "ID卡内号：", {innerNumber_});
    AddLine(2, 2, hasSubCards_, {typeSubCards});
    AddLine(3, 0, "营销人员：", {employee_, pickEmployee});
    AddLine(3, 2, "加入日期：", {joined_});
    AddLine(4, 0, "联系地址：", {address_}, 3);
    AddLine(5, 0, "备注信息：", {remark_}, 3);
    // Column 4 lies to the right of both pairs of caption and field; the seven rows take in the
    // stretching row 6.
    rows_->addWidget(photo_, 0, 4, 7, 1);
    rows_->setRowStretch(6, 1); // the fields keep their height
    rows_->setColumnStretch(1, 1);
    rows_->setColumnStretch(3, 1);

    for (const auto &[tick, field] : std::vector<std::pair<TickEdit *, QWidget *>>{
             {hasBirthday_, calendar_}, {hasBirthday_, birthday_}, {expires_, expiry_}, {hasSubCards_, typeSubCards}}) {
        // The ticks start unticked and toggled fires only on a change, so the first state of the
        // fields has to be set by hand.
        field->setEnabled(false);
        connect(tick, &QCheckBox::toggled, field, &QWidget::setEnabled);
    }
    connect(hasBirthday_, &QCheckBox::toggled, this, [this] { birthday_->setDate(usualBirthday); });
    connect(expires_, &QCheckBox::toggled, this, [this] { expiry_->setDate(Today().addDays(usualValidity)); });
}

void MemberDetailsPage::AddLine(int row, int column, QWidget *caption, const QWidgetList &fields, int columns)
{
    auto *line = new QHBoxLayout;
    line->setSpacing(8);
    // The comparison becomes the stretch: 1 for the first field and 0 for the others, so the first
    // takes the spare width and a button after it keeps its own.
    for (QWidget *field : fields) line->addWidget(field, field == fields.first());
    rows_->addWidget(caption, row, column);
    rows_->addLayout(line, row, column + 1, 1, columns);
}

void MemberDetailsPage::AddLine(int row, int column, const QString &caption, const QWidgetList &fields, int columns)
{
    auto *label = new QLabel(caption);
    label->setBuddy(fields.first());
    AddLine(row, column, label, fields, columns);
}

void MemberDetailsPage::Show(const Member &member, const QStringList &subCards, const QByteArray &photo)
{
    // Each tick is set before its date, because a change of the tick writes the preset: a stored
    // 1990-05-06 shown first would turn into 1980-01-01.
    hasBirthday_->setChecked(!member.birthday.isEmpty());
    // Any stored calendar other than 0 selects the second entry.
    calendar_->setCurrentIndex(member.birthdayCalendar != 0);
    birthday_->setDate(DayOf(member.birthday));
    expires_->setChecked(!member.expires.isEmpty());
    expiry_->setDate(DayOf(member.expires));
    document_->SetValue(member.identity);
    mail_->SetValue(member.email);
    innerNumber_->SetValue(member.chipNumber);
    hasSubCards_->setChecked(member.hasSubCards);
    subCards_ = subCards.join('\n');
    employee_->setEditText(member.salesEmployee);
    // A member without a joining date is shown with today's, which Fill then writes.
    joined_->setDate(member.joined.isEmpty() ? Today() : DayOf(member.joined));
    address_->SetValue(member.address);
    remark_->SetValue(member.remark);
    photo_->ShowStored(photo);
}

void MemberDetailsPage::Fill(MemberEntry &entry) const
{
    // Only the fields of this page are written; the rest of the member stays as the caller filled
    // it.
    Member &member = entry.member;
    member.birthdayCalendar = calendar_->currentIndex();
    member.birthday = hasBirthday_->Value() ? birthday_->Value() : QString();
    member.expires = expires_->Value() ? expiry_->Value() : QString();
    member.identity = document_->Value();
    member.email = mail_->Value();
    member.chipNumber = innerNumber_->Value();
    member.hasSubCards = hasSubCards_->Value();
    member.salesEmployee = employee_->Value();
    member.joined = joined_->Value();
    member.address = address_->Value();
    member.remark = remark_->Value();
    // Taken over whether or not the tick is set. Splitting an empty text yields one empty entry,
    // not an empty list.
    entry.subCards = subCards_.split('\n');
    entry.photo = photo_->Changed();
}
