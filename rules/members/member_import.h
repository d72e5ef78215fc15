#pragma once

#include "devices/sheets/sheet_reader.h"
#include "rules/members/enrolment.h"

// Takes members from a spreadsheet, one from each row below the captions. A bad row is named, and the good ones are
// kept.
class MemberImport {
public:
    enum Field {
        Card,
        Name,
        Type,
        Sex,
        Mobile,
        Phone,
        Points,
        Spending,
        Balance,
        State,
        Joined,
        Birthday,
        Expiry,
        Document,
        Mail,
        Employee,
        Address,
        Remark
    };
    static const QStringList &Captions();                   // of the fields, as the register exports them
    using Columns = QList<int>;                             // the sheet's column for each field; -1: none
    static Columns Recognised(const QStringList &headings); // as other systems and hand-made lists call them
    // The headings of columns that hold something and aren't among these.
    static QStringList LeftOut(const SheetReader &sheet, const Columns &columns);

    MemberImport(Database &db, const MemberVariant &variant, const SheetReader &sheet, const Columns &columns);

    bool IsDone() const { return next_ >= sheet_.RowCount(); }
    int RowsDone() const { return next_; }
    QStringList ImportSome(); // the next rows; a line on each for the operator
    QString Summary() const;

private:
    Member MemberOf(int row) const;                                // throws what is wrong with it
    QStringList StoreOrSayWhy(const std::vector<Member> &members); // for each why he was refused; empty: he is stored
    void Store(std::vector<Member> members);

    Database &db_;
    const MemberVariant &variant_;
    const SheetReader &sheet_;
    const Columns columns_;
    const Rows types_;
    int next_ = 1, stored_ = 0, failed_ = 0;
};
