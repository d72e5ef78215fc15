#pragma once

#include "rules/members/enrolment.h"
#include "ui/forms/entry_fields.h"

class PhotoBox;
class QGridLayout;

// The tab "其它信息" of the member dialog.
class MemberDetailsPage : public QWidget {
public:
    MemberDetailsPage();

    void Show(const Member &member, const QStringList &subCards, const QByteArray &photo);
    void Fill(MemberEntry &entry) const;

    // The ways of the Enter key through the fields.
    QWidgetList FirstWay() const { return {document_, mail_, innerNumber_, employee_, joined_}; }
    TextEdit *const address, *const remark;

private:
    void AddLine(int row, int column, QWidget *caption, const QWidgetList &fields, int columns = 1);
    void AddLine(int row, int column, const QString &caption, const QWidgetList &fields, int columns = 1);
    QPushButton *MakeButton(const QString &caption, std::function<void()> action);

    QGridLayout *rows_;
    TickEdit *hasBirthday_, *expires_, *hasSubCards_;
    QComboBox *calendar_, *employee_;
    DateEdit *birthday_, *expiry_, *joined_;
    TextEdit *document_, *mail_, *innerNumber_;
    PhotoBox *photo_;
    QString subCards_; // one a line
};
