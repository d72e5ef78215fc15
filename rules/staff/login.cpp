/*
 * Looks up operators by name, code or card and puts the chosen one into the shared login state.
 * Enter checks the password and goes on to Admit, which can also be called directly for somebody
 * who has proved himself otherwise. Admit deals with presence, the upgrade and the operator before
 * him first, and fills dm_.login last, so an error until then leaves the earlier login as it was.
 */
#include "rules/staff/login.h"

#include "core/debug_log.h"
#include "core/presence.h"
#include "core/schema_upgrade.h"
#include "rules/staff/guesses.h"
#include "rules/staff/operator_password.h"
#include "rules/staff/operator_rights.h"

Rows Login::Operators(const QString &exceptName) const
{
    return dm_.db.Query("select czy_bh, czy_mc from c_czy where czy_zt <> 0 and czy_mc <> $1 order by id", exceptName);
}

Rows Login::Points() const { return dm_.db.Query("select yyzd_bh, yyzd_mc from c_yyzd order by id"); }

std::optional<Row> Login::ByName(const QString &name) const
{
    // Among operators of the same name the lowest id wins. Stopped ones are found too; Enter turns
    // them away.
    return dm_.db.First(operatorsWithRights + "where czy_mc = $1 order by c_czy.id limit 1", name.trimmed());
}

std::optional<Row> Login::ByCode(const QString &code) const
{
    return dm_.db.First(operatorsWithRights + "where czy_bh = $1", code.trimmed());
}

std::optional<Row> Login::ByCard(const QString &number) const
{
    std::optional<Row> who;
    const auto find = [&] {
        // An empty number finds nobody, even where the column is empty.
        who = dm_.db.First(operatorsWithRights +
                               "where czy_sfsbkbh = $1 and $1 <> '' and czy_zt <> 0 order by czy_bh limit 1",
                           number.trimmed());
        return who.has_value();
    };
    const QString card = "身份识别卡号"; // it can be typed, and needs no password
    // All cards share one count of wrong tries, because a number that fits nobody can't be put
    // down to one operator. The answer is already in `who`, so the result isn't used.
    IsRightGuess(card, find, card);
    return who;
}

bool Login::IsOwnPassword(const QString &password) const
{
    const auto who = ByCode(dm_.login.OperatorCode);
    // A code can pass to a new operator after a deletion, so the id has to match as well. The
    // password comes last: a mismatch before it costs no try.
    return who && who->Id() == dm_.login.OperatorId && who->Flag("czy_zt") && IsPasswordOf(*who, password);
}

void Login::Upgrade()
{
    SchemaUpgrade upgrade(dm_.db);
    if (upgrade.IsDone()) return;
    upgrade.UpgradeDatabase(dm_.login.OperatorCode);
    // A problem here is logged and shown but doesn't stop the login, unlike an error thrown by the
    // upgrade.
    if (const QString problem = upgrade.CreateStoredProcs(); !problem.isEmpty()) {
        DebugLog(problem);
        dm_.prompts.Say("报表没有更新成功，有的报表可能打不开。<br>请把所有电脑上的程序更新到同一版本！");
    }
}

Login::Outcome Login::Enter(const std::optional<Row> &who, const QString &password, Occasion occasion)
{
    const bool mayLogIn = who && who->Flag("czy_zt"); // he may have been stopped since the list was shown
    if (!mayLogIn || !IsPasswordOf(*who, password)) return Outcome::WrongPassword;
    return Admit(*who, occasion);
}

QString Login::WhereOnline(const Row &who) const { return ::WhereOnline(dm_.db, who.Trimmed("czy_bh"), module_); }

Login::Outcome Login::Admit(const Row &who, Occasion occasion)
{
    const QString code = who.Trimmed("czy_bh"), name = who.Trimmed("czy_mc");
    LoginState &login = dm_.login;
    // He is still online when he comes back, so his presence is neither checked again nor ended
    // below.
    const bool isBack = occasion == Occasion::Again && who.Id() == login.OperatorId;
    if (!isBack && !CheckLoginPresence(dm_.db, name, code, module_)) return Outcome::OnlineAlready;
    try {
        if (occasion == Occasion::Start) Upgrade();
        const bool replacesHim = occasion == Occasion::ShiftChange || occasion == Occasion::Again;
        if (replacesHim && !isBack) LeavePresence(dm_.db, login.OperatorCode, module_);
    } catch (const Error &) {
        LeavePresence(dm_.db, code, module_); // or he couldn't try again
        throw;
    }
    login.OperatorId = who.Id();
    login.OperatorCode = code;
    login.OperatorName = name;
    login.LastHandover = who.Id("last_handover");
    OperatorRights::Of(who).GiveTo(login);
    return Outcome::Done;
}
