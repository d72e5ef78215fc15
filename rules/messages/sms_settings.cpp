/*
 * Reads and writes the house's SMS account and the three automatic messages, which lie side by
 * side as columns of c_sms. ColumnsOf translates a kind of message into its columns, so that
 * reading, saving and switching share the same code. All changes to the table go through Update;
 * only the login at the start is a setting of the station and lies in a file.
 */
#include "rules/messages/sms_settings.h"

#include "core/connection.h"
#include "core/secrets.h"
#include "core/setting.h"
#include "core/settings.h"

namespace {

struct Columns {
    const char *isOn, *text, *choice;
};

// The top-up message has no choice of recipients: its null makes Template return 0 and
// SaveTemplate leave the third column out.
Columns ColumnsOf(AutomaticSms kind)
{
    switch (kind) {
    case AutomaticSms::Birthday: return {"sms_srtx", "sms_srnr", "sms_srtxsj"};
    case AutomaticSms::TopUp: return {"sms_hycz", "sms_hycznr", nullptr};
    default: return {"sms_hyxf", "sms_hyxfnr", "sms_hyxflx"};
    }
}

constexpr Setting<bool> logsInAtStart{"SMS", "dl"};
const QString theRow = "select * from c_sms order by id limit 1";

} // namespace

SmsAccount SmsSettings::Account() const
{
    const auto row = sql_.First(theRow);
    if (!row) return {};
    return {row->Trimmed("sms_name"), Reveal(row->Trimmed("sms_pass")), row->Flag("sms_net") ? 1 : 0};
}

// Only what differs from `before` is written, so that saving an unchanged account doesn't undo
// what another station has stored meanwhile. The old password stays if the new one is empty and
// the stored one reads as empty here, too; if the stored one can be read, an empty one replaces
// it.
void SmsSettings::SaveAccount(const SmsAccount &account, const SmsAccount &before)
{
    // A password that this station can't decipher is shown empty, and stays for those that can.
    if (account.name != before.name || account.password != before.password)
        Update("sms_name = $1, sms_pass = case when $2 then sms_pass else $3 end",
               {account.name, account.password.isEmpty() && Account().password.isEmpty(), Protect(account.password)});
    if (account.line != before.line) Update("sms_net = $1", {account.line});
}

SmsTemplate SmsSettings::Template(AutomaticSms kind) const
{
    const auto row = sql_.First(theRow);
    if (!row) return {};
    const Columns columns = ColumnsOf(kind);
    return {row->Flag(columns.isOn), row->Text(columns.text), columns.choice ? row->Int(columns.choice) : 0};
}

void SmsSettings::SaveTemplate(AutomaticSms kind, const SmsTemplate &message)
{
    const Columns columns = ColumnsOf(kind);
    // The names put into the statement come from ColumnsOf alone; what the user typed is passed as
    // a parameter.
    const QString both = QString("%1 = $1, %2 = $2").arg(columns.isOn, columns.text);
    if (columns.choice) Update(both + ", " + columns.choice + " = $3", {message.isOn, message.text, message.choice});
    else Update(both, {message.isOn, message.text});
}

void SmsSettings::Switch(AutomaticSms kind, bool isOn) { Update(QString(ColumnsOf(kind).isOn) + " = $1", {isOn}); }

void SmsSettings::Update(const QString &assignments, const std::vector<SqlValue> &values)
{
    // An update of an empty table would change nothing and report no error, so the row is made
    // first.
    sql_.Execute("insert into c_sms (sms_name) select '' where not exists (select from c_sms)");
    sql_.Execute("update c_sms set " + assignments, values);
}

bool SmsSettings::LogsInAtStart() { return logsInAtStart.In(Settings(dataServerFile)); }

void SmsSettings::SetLogsInAtStart(bool isOn)
{
    Settings file(dataServerFile);
    logsInAtStart.Store(file, isOn);
}
