#include "rules/staff/login.h"

#include "core/presence.h"
#include "core/rights.h"
#include "core/schema_upgrade.h"
#include "core/secrets.h"

namespace {

const QString withRights = "select c_czy.*, c_czyqxnr.* from c_czy left join c_czyqxnr on czyqxnr_bh = czy_qxzbh ";
constexpr Money anyAmount = Money::Whole(9999999999);

} // namespace

Rows Login::Operators(const QString &exceptName) const
{
    return dm_.db.Query("select czy_bh, czy_mc from c_czy where czy_zt <> 0 and czy_mc <> $1 order by id", exceptName);
}

Rows Login::Points() const { return dm_.db.Query("select yyzd_bh, yyzd_mc from c_yyzd order by id"); }

std::optional<Row> Login::ByName(const QString &name) const
{
    return dm_.db.First(withRights + "where czy_mc = $1 order by c_czy.id limit 1", name.trimmed());
}

std::optional<Row> Login::ByCode(const QString &code) const { return dm_.db.First(withRights + "where czy_bh = $1", code.trimmed()); }

std::optional<Row> Login::ByCard(const QString &number) const
{
    return dm_.db.First(withRights + "where czy_sfsbkbh = $1 and $1 <> '' and czy_zt <> 0 order by czy_bh limit 1", number.trimmed());
}

bool Login::IsOwnPassword(const QString &password) const
{
    const auto who = ByCode(dm_.login.OperatorCode);
    return who && PasswordDigest(password) == who->Trimmed("czy_mm");
}

void Login::Upgrade()
{
    SchemaUpgrade upgrade(dm_.db);
    upgrade.UpgradeDatabase(dm_.login.OperatorCode);
    if (const QString problem = upgrade.CreateStoredProcs(); !problem.isEmpty()) dm_.prompts.Say(problem);
}

Login::Outcome Login::Enter(const std::optional<Row> &who, const QString &password, Occasion occasion)
{
    const bool mayLogIn = who && who->Flag("czy_zt"); // he may have been stopped since the list was shown
    if (!mayLogIn || PasswordDigest(password) != who->Trimmed("czy_mm")) return Outcome::WrongPassword;
    return Admit(*who, occasion);
}

Login::Outcome Login::Admit(const Row &who, Occasion occasion)
{
    const QString code = who.Trimmed("czy_bh"), name = who.Trimmed("czy_mc");
    if (!CheckLoginPresence(dm_.db, name, code, module_)) return Outcome::OnlineAlready;
    LoginState &login = dm_.login;
    try {
        if (occasion == Occasion::Start) Upgrade();
        if (occasion == Occasion::ShiftChange) LeavePresence(dm_.db, login.OperatorCode, module_);
    } catch (const Error &) {
        LeavePresence(dm_.db, code, module_); // or he couldn't try again
        throw;
    }
    const QString group = who.Trimmed("czy_qxzbh");
    const bool all = group == superGroup;
    login.OperatorCode = code;
    login.OperatorName = name;
    login.OperatorRightsGroup = group;
    login.FreeAmountLimit = all ? anyAmount : who.Amount("czy_kqdje");
    login.DiscountRateLimit = all ? Money{} : who.Amount("czy_kdzbl");
    login.RightsGlsz = who.Trimmed("czyqxnr_glsz");
    login.RightsCyqt = who.Trimmed("czyqxnr_cyqt");
    login.RightsHygl = who.Trimmed("czyqxnr_hygl");
    login.RightsYdgl = who.Trimmed("czyqxnr_ydgl");
    login.RightsKcgl = who.Trimmed("czyqxnr_kcgl");
    return Outcome::Done;
}
