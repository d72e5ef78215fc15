#pragma once

#include "rules/members/enrolment.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/typed_choice.h"

class PhotoBox;
class QGridLayout;

// The tab "其它信息" of the member dialog.
class MemberDetailsPage : public QWidget {
public:
    MemberDetailsPage();

    void Show(const Member &member, const QStringList &subCards, const QByteArray &photo);
    void Fill(MemberEntry &entry) const;

    // The fields in the order in which Enter walks through them.
    QWidgetList EnterRoute() const { return {document_, mail_, innerNumber_, employee_, joined_, address_, remark_}; }

private:
    void AddLine(int row, int column, QWidget *caption, const QWidgetList &fields, int columns = 1);
    void AddLine(int row, int column, const QString &caption, const QWidgetList &fields, int columns = 1);

    QGridLayout *rows_;
    TickEdit *hasBirthday_, *expires_, *hasSubCards_;
    QComboBox *calendar_;
    TypedChoice *employee_;
    DateEdit *birthday_, *expiry_, *joined_;
    TextEdit *document_, *mail_, *innerNumber_, *address_, *remark_;
    PhotoBox *photo_;
    QString subCards_; // one a line
};
