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
constexpr Money largestAmount = Money::Whole(999'999'999);

Error Wrong(MemberImport::Field field, const QString &text)
{
    return Error(MemberImport::Captions()[field] + "[" + text.left(30) + "]不正确");
}

Money AmountOf(MemberImport::Field field, const QString &text)
{
    const auto amount = text.isEmpty() ? Money{} : Money::Parse(QString(text).remove(','));
    if (!amount || *amount < Money{} || *amount > largestAmount) throw Wrong(field, text);
    return *amount;
}

// "1990/5/17", "1990年5月17日" → "1990-05-17"
QString DayOf(MemberImport::Field field, const QString &text)
{
    static const QRegularExpression shape(R"(^(\d{4})[-/.年](\d\d?)[-/.月](\d\d?)(日| .*)?$)");
    if (text.isEmpty()) return {};
    const auto match = shape.match(text);
    const QDate day(match.captured(1).toInt(), match.captured(2).toInt(), match.captured(3).toInt());
    if (!day.isValid()) throw Wrong(field, text);
    return day.toString("yyyy-MM-dd");
}

} // namespace

const QStringList &MemberImport::Captions()
{
    static const QStringList captions = {"会员卡号", "会员姓名", "会员类型", "性别",     "移动电话", "固定电话",
                                         "会员积分", "累计消费", "卡内余额", "会员状态", "加入日期", "出生日期",
                                         "有效期",   "证件号码", "电子邮件", "营销人员", "联系地址", "备注"};
    return captions;
}

MemberImport::MemberImport(Database &db, const MemberVariant &variant, const SheetReader &sheet, const Columns &columns)
    : db_(db), variant_(variant), sheet_(sheet), columns_(columns), types_(MemberRegister(db).Types())
{
}

Member MemberImport::MemberOf(int row) const
{
    const auto text = [&](Field field, const QString &otherwise = {}) {
        const QString cell = sheet_.Text(row, columns_[field]);
        if (cell.size() > (field == Card ? longestCard : longestText)) throw Wrong(field, cell);
        return cell.isEmpty() ? otherwise : cell;
    };
    if (text(Card).isEmpty()) throw Error(QString("第%1行没有会员卡号").arg(row + 1));
    const auto type = std::ranges::find_if(
        types_, [&](const Row &one) { return text(Type).isEmpty() || one.Trimmed("hyjb_mc") == text(Type); });
    if (type == types_.end()) throw Error("会员类型[" + text(Type) + "]不存在");
    const auto state = memberStateNames.indexOf(text(State, memberStateNames.first()));
    if (state < 0) throw Wrong(State, text(State));
    const auto calendar = calendarNames.indexOf(text(Birthday).left(2));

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
    QStringList cards, reasons; // of each row
    std::vector<Member> members;
    for (const int end = std::min(next_ + rowsAtOnce, sheet_.RowCount()); next_ < end; ++next_) {
        if (std::ranges::all_of(columns_, [this](int column) { return sheet_.Text(next_, column).isEmpty(); }))
            continue;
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
    for (const Row &row : db_.Query("select m_kh from c_hygl where m_kh = any($1::citext[])", cards))
        taken << row.Text("m_kh").toLower();
    std::vector<Member> fresh;
    for (const Member &member : members) {
        const bool isTaken = taken.contains(member.card.toLower());
        refusals << (isTaken ? "该会员卡号已经存在" : "");
        if (!isTaken) fresh.push_back(member);
        taken << member.card.toLower();
    }

    try {
        Store(fresh);
        return refusals;
    } catch (const Error &error) {
        if (!db_.IsConnected()) throw;
        if (members.size() == 1) return {error.Text()};
    }
    refusals.clear(); // one of them spoils it for all: each tries by himself
    for (const Member &member : members) refusals << StoreOrSayWhy({member});
    return refusals;
}

void MemberImport::Store(std::vector<Member> members)
{
    if (members.empty()) return;
    Transaction change(db_);
    Enrolment(db_, variant_).Insert(change, members);
    const QString branch = variant_.BranchName(), now = SecondText();
    std::vector<TopUp> balances;
    std::vector<PointsMovement> points;
    for (const Member &member : members) {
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
    return QString("导入会员完成；导入成功%1个，导入失败%2个").arg(stored_).arg(failed_);
}
