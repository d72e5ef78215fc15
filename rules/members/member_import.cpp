/*
 * Brings the rows of a sheet into the member tables, a batch at a time. Recognised first finds a
 * column for each field; then ImportSome is called until IsDone. It turns rows into members with
 * MemberOf and hands the readable ones to StoreOrSayWhy, which refuses taken cards and stores the
 * rest in one transaction, or one by one if that fails. The reasons travel back in the order of
 * the members, and next_, stored_ and failed_ carry the progress from call to call.
 */
#include "rules/members/member_import.h"

#include "core/clock.h"
#include "core/moment_text.h"
#include "core/system_log.h"
#include "rules/members/member_points.h"
#include "rules/members/member_register.h"

#include <QRegularExpression>
#include <QSet>

namespace {

constexpr int rowsAtOnce = 200, longestCard = 30, longestText = 500;
// The limit for balance, spending and points alike.
constexpr Money largestAmount = Money::Whole(999'999'999);

// What else a column is called, the likeliest word first. A heading belongs to the first field that wants it.
const QStringList otherCaptions[] = {
    {"卡号", "会员卡", "会员号", "会员编号"},
    {"姓名", "会员名称", "会员名", "名称", "名字", "客户姓名", "客户名称", "顾客姓名"},
    {"类型", "会员等级", "会员级别", "等级", "级别", "卡类型", "卡类别"},
    {"会员性别"},
    {"手机", "手机号", "手机号码", "移动电话号码", "电话", "联系电话", "电话号码", "会员电话", "联系方式"},
    {"固话", "座机", "电话", "联系电话", "电话号码", "家庭电话"},
    {"积分", "剩余积分", "当前积分", "可用积分", "积分余额"},
    {"累计消费金额", "消费总额", "总消费", "消费金额"},
    {"余额", "卡余额", "当前余额", "账户余额", "储值余额", "剩余金额", "储值金额", "储值"},
    {"状态", "卡状态"},
    {"入会日期", "入会时间", "办卡日期", "办卡时间", "开卡日期", "开卡时间", "注册日期", "注册时间", "登记日期"},
    {"生日", "会员生日", "出生年月日"},
    {"有效期至", "有效日期", "到期日期", "到期时间", "截止日期", "失效日期"},
    {"证件号", "身份证", "身份证号", "身份证号码"},
    {"邮箱", "电子邮箱", "邮件", "email", "e-mail"},
    {"营销员", "销售员", "业务员", "销售人员", "客户经理"},
    {"地址", "住址", "家庭地址", "通讯地址"},
    {"备注信息", "说明", "附注"},
};

// "余额（元）：" → "余额"
QString PlainHeading(QString heading)
{
    // The bracket part is greedy: it runs from the first opening bracket to the last closing one,
    // so words between two pairs are dropped too. Both widths of brackets and colons count.
    static const QRegularExpression ornaments(R"([(（].*[)）]|[\s*:：])");
    return heading.remove(ornaments).toLower();
}

Error Wrong(MemberImport::Field field, const QString &text)
{
    return Error(MemberImport::Captions()[field] + "[" + text.left(30) + "]不正确");
}

Money AmountOf(MemberImport::Field field, const QString &text)
{
    // An empty cell is zero, and commas between thousands are dropped: "1,234.50" is read as
    // 1234.50.
    const auto amount = text.isEmpty() ? Money{} : Money::Parse(QString(text).remove(','));
    if (!amount || *amount < Money{} || *amount > largestAmount) throw Wrong(field, text);
    return *amount;
}

// "1990/5/17", "1990年5月17日" → "1990-05-17"
QString DayOf(MemberImport::Field field, const QString &text)
{
    // After the day only 日 or a space with more text may follow, so "2024-3-5 10:20" gives
    // "2024-03-05".
    static const QRegularExpression shape(R"(^(\d{4})[-/.年](\d\d?)[-/.月](\d\d?)(日| .*)?$)");
    if (text.isEmpty()) return {};
    const auto match = shape.match(text);
    // Without a match the captures are empty and become 0, 0, 0, which is no valid date. So one
    // test refuses both a wrong shape and a day like 2023-02-30.
    const QDate day(match.captured(1).toInt(), match.captured(2).toInt(), match.captured(3).toInt());
    if (!day.isValid()) throw Wrong(field, text);
    return day.toString("yyyy-MM-dd");
}

} // namespace

const QStringList &MemberImport::Captions()
{
    // In the order of Field, which is the index into this list, otherCaptions and Columns. A new
    // field needs the same place in all of them.
    static const QStringList captions = {"会员卡号", "会员姓名", "会员类型", "性别",     "移动电话", "固定电话",
                                         "会员积分", "累计消费", "卡内余额", "会员状态", "加入日期", "出生日期",
                                         "有效期",   "证件号码", "电子邮件", "营销人员", "联系地址", "备注"};
    return captions;
}

MemberImport::Columns MemberImport::Recognised(const QStringList &headings)
{
    QStringList free;
    for (const QString &heading : headings) free << PlainHeading(heading);
    Columns columns(Captions().size(), -1);
    const auto take = [&](qsizetype field, const QString &caption) {
        const qsizetype column = free.indexOf(caption);
        // A column that is given away has its heading cleared, so no later caption finds it. Of
        // two columns "电话" the left one goes to Mobile and the other is still free for Phone.
        if (columns[field] >= 0 || column < 0) return;
        columns[field] = int(column);
        free[column].clear();
    };
    // Every field first gets its own caption; the second pass fills only those still at -1. It
    // goes by the order of Field, so a single "电话" becomes Mobile, not Phone.
    for (qsizetype field = 0; field < columns.size(); ++field) take(field, Captions()[field]);
    for (qsizetype field = 0; field < columns.size(); ++field)
        for (const QString &caption : otherCaptions[field]) take(field, caption);
    return columns;
}

QStringList MemberImport::LeftOut(const SheetReader &sheet, const Columns &columns)
{
    constexpr int mostColumns = 60;
    QStringList leftOut;
    for (int column = 0; column < mostColumns; ++column) {
        const QString heading = sheet.Text(0, column);
        // A column of running numbers is no loss, so the operator isn't told of it.
        if (columns.contains(column) || PlainHeading(heading) == "序号") continue;
        // Stops at the first filled cell below the heading; a column without one isn't reported.
        int row = 1;
        while (row < sheet.RowCount() && sheet.Text(row, column).isEmpty()) ++row;
        if (row < sheet.RowCount()) leftOut << (heading.isEmpty() ? QString("第%1列").arg(column + 1) : heading);
    }
    return leftOut;
}

// The types are read once, before the first row. The database, variant and sheet are kept by
// reference and must outlive the import, while the columns are copied.
MemberImport::MemberImport(Database &db, const MemberVariant &variant, const SheetReader &sheet, const Columns &columns)
    : db_(db), variant_(variant), sheet_(sheet), columns_(columns), types_(MemberRegister(db).Types())
{
}

Member MemberImport::MemberOf(int row) const
{
    // Too long a text is refused, not cut. A field without a column asks for column -1 and counts
    // on getting empty text, which then becomes the default.
    const auto text = [&](Field field, const QString &otherwise = {}) {
        const QString cell = sheet_.Text(row, columns_[field]);
        if (cell.size() > (field == Card ? longestCard : longestText)) throw Wrong(field, cell);
        return cell.isEmpty() ? otherwise : cell;
    };
    // Rows count from 0 here but from 1 for the operator: row 1, the first below the captions, is
    // named 第2行.
    if (text(Card).isEmpty()) throw Error(QString("第%1行没有会员卡号").arg(row + 1));
    // Without a type in the sheet the first one in the list is taken; if the house has no types at
    // all, the row is refused.
    const auto type = std::ranges::find_if(
        types_, [&](const Row &one) { return text(Type).isEmpty() || one.Trimmed("hyjb_mc") == text(Type); });
    if (type == types_.end()) throw Error("会员类型[" + text(Type) + "]不存在");
    // The position in memberStateNames is the value of MemberState, so both must keep the same
    // order. An empty cell means 可用.
    const auto state = memberStateNames.indexOf(text(State, memberStateNames.first()));
    if (state < 0) throw Wrong(State, text(State));
    // A birthday may begin with its calendar: "农历1990-05-17" gives 1, and the date is read from
    // the third character on. Without such a word this is -1, which becomes 0, solar, and the
    // whole text is the date.
    const auto calendar = calendarNames.indexOf(text(Birthday).left(2));

    // A missing name is replaced by the card number, and a sex other than 女 becomes 男. The whole
    // balance counts as paid in, so none of it is bonus.
    return {.card = text(Card),
            .name = text(Name, text(Card)),
            .type = SeenRow::From(*type, "hyjb_bh"),
            .sex = text(Sex) == "女" ? "女" : "男",
            .mobile = text(Mobile),
            .phone = text(Phone),
            .balance = AmountOf(Balance, text(Balance)).Rounded(2), // the system that it comes from may have kept more
            .paidIn = AmountOf(Balance, text(Balance)).Rounded(2),
            .spent = AmountOf(Spending, text(Spending)),
            .points = AmountOf(Points, text(Points)).As<Quantity>(),
            .state = MemberState(state),
            .birthdayCalendar = std::max(0, int(calendar)),
            .birthday = DayOf(Birthday, text(Birthday).mid(calendar < 0 ? 0 : 2)),
            .expires = DayOf(Expiry, text(Expiry)),
            .identity = text(Document),
            .email = text(Mail),
            .salesEmployee = text(Employee),
            .joined = DayOf(Joined, text(Joined, Today().toString("yyyy-MM-dd"))),
            .address = text(Address),
            .remark = text(Remark)};
}

QStringList MemberImport::ImportSome()
{
    // These two grow together, one entry for each row that isn't blank; members holds only the
    // rows whose reason is empty.
    QStringList cards, reasons; // of each row
    std::vector<Member> members;
    // next_ moves on for blank rows too, so they use up part of the batch but give no line.
    for (const int end = std::min(next_ + rowsAtOnce, sheet_.RowCount()); next_ < end; ++next_) {
        if (std::ranges::all_of(columns_, [this](int column) { return sheet_.Text(next_, column).isEmpty(); }))
            continue;
        // Cut here because the card itself may be what is too long, and the line must still name
        // it.
        cards << sheet_.Text(next_, columns_[Card]).left(longestCard);
        try {
            members.push_back(MemberOf(next_));
            reasons << QString();
        } catch (const Error &error) {
            reasons << error.Text();
        }
    }

    QStringList refusals = StoreOrSayWhy(members), lines;
    for (qsizetype i = 0; i < cards.size(); ++i) {
        // Each readable row takes the next refusal. With rows A, B, C and A unreadable, refusals
        // holds two entries: the first is for B, the second for C.
        const QString reason = reasons[i].isEmpty() ? refusals.takeFirst() : reasons[i];
        if (reason.isEmpty()) ++stored_;
        else ++failed_;
        lines << "导入会员：" + cards[i] + (reason.isEmpty() ? "成功" : "失败，失败原因：" + reason);
    }
    return lines;
}

QStringList MemberImport::StoreOrSayWhy(const std::vector<Member> &members)
{
    QStringList cards, refusals;
    for (const Member &member : members) cards << member.card;
    QSet<QString> taken;
    // citext finds cards whatever their case, so they are compared in lower case below as well.
    for (const Row &row : db_.Query("select m_kh from c_hygl where m_kh = any($1::citext[])", cards))
        taken << row.Text("m_kh").toLower();
    std::vector<Member> fresh;
    for (const Member &member : members) {
        const bool isTaken = taken.contains(member.card.toLower());
        refusals << (isTaken ? "该会员卡号已经存在" : "");
        if (!isTaken) fresh.push_back(member);
        // Added even when it was new, so that a second row with the same card in this batch is
        // refused.
        taken << member.card.toLower();
    }

    try {
        Store(fresh);
        return refusals;
    } catch (const Error &error) {
        // Without a connection, trying one by one would be useless, so the whole import hears of
        // it.
        if (!db_.IsConnected()) throw;
        // A single member can't be divided further; this ends the recursion, which is therefore
        // only one level deep.
        if (members.size() == 1) return {error.Text()};
    }
    refusals.clear(); // one of them spoils it for all: each tries by himself
    // The cards are looked up again for each, so the second of two equal cards is still refused
    // once the first is stored.
    for (const Member &member : members) refusals << StoreOrSayWhy({member});
    return refusals;
}

// Takes a copy, because the members come without a number and need one from Insert before their
// movements are written.
void MemberImport::Store(std::vector<Member> members)
{
    if (members.empty()) return;
    Transaction change(db_);
    Enrolment(db_, variant_).Insert(change, members);
    const QString branch = variant_.BranchName(), now = SecondText();
    std::vector<TopUp> balances;
    std::vector<PointsMovement> points;
    for (const Member &member : members) {
        // Only what isn't zero gets a movement; a member without balance or points is just
        // enrolled.
        if (member.balance != Money{}) {
            WriteSystemLog(change, "导入会员",
                           "会员卡号：[" + member.card + "]，会员姓名：[" + member.name + "]，余额：" +
                               member.balance.Text() + "元",
                           variant_.module);
            balances.push_back({.member = member.number,
                                .credited = member.balance,
                                .kind = MovementKind::Brought,
                                .remark = "导入会员时的余额",
                                .branch = branch,
                                .time = now});
        }
        if (member.points != Quantity{})
            points.push_back({member.number, member.points, member.points, "导入会员时积分"});
    }
    WriteSystemLog(change, "导入会员", QString("导入%1个会员").arg(members.size()), variant_.module);
    SaveOpeningBalances(change, balances, variant_.BranchId());
    MemberPoints::Record(change, points);
    change.Commit();
}

QString MemberImport::Summary() const
{
    // Blank rows are in neither count.
    return QString("导入会员完成；导入成功%1个，导入失败%2个").arg(stored_).arg(failed_);
}
