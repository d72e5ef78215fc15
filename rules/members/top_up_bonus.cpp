/*
 * Maintains the presets in c_hycz and the one settings row in c_hyczqtsz that decide what a top-up
 * is worth. Both are saved by comparing new values with previous ones through SaveSetupRow; a
 * change of settings is also logged in the same transaction.
 */
#include "rules/members/top_up_bonus.h"

#include "core/system_log.h"
#include "rules/setup_row.h"

namespace {

ColumnValues Values(const TopUpPreset &preset)
{
    return {
        {"hycz_mc", preset.name}, {"hycz_czje", preset.paid}, {"hycz_zsje", preset.bonus, ColumnValue::WithPrevious}};
}

ColumnValues Values(const TopUpSettings &settings)
{
    return {{"qtsz_zdbl", settings.bonusFactor}, {"qtsz_xgzdje", settings.mayChangeCredit}};
}

} // namespace

TopUpPreset TopUpPreset::From(const Row &row)
{
    return {SeenRow::From(row, "hycz_bh"), row.Text("hycz_mc"), row.Amount("hycz_czje"), row.Amount("hycz_zsje")};
}

Rows TopUpBonus::Presets() const { return db_.Query("select * from c_hycz order by id"); }

bool TopUpBonus::IsNameTaken(const QString &name, const QString &exceptCode) const
{
    return IsSetupNameTaken(db_, "c_hycz", name, exceptCode);
}

QString TopUpBonus::Save(const TopUpPreset &preset, const TopUpPreset &before)
{
    Transaction change(db_);
    const QString code = SaveSetupRow(change, "c_hycz", preset.row, Values(preset), Values(before));
    change.Commit();
    return code;
}

// Needs no check for use: a stored top-up keeps its own amounts and doesn't name a preset.
void TopUpBonus::Remove(const SeenRow &preset) { RemoveSetupRow(db_, "c_hycz", preset); }

TopUpSettings TopUpBonus::ReadSettings() const
{
    // The row with the lowest id counts, the same one that SaveSettings writes and CreditForTopUp
    // reads. Without a row the defaults hold, and the credit may not be edited.
    const auto row = db_.First("select * from c_hyczqtsz order by id limit 1");
    return row ? TopUpSettings{row->Rate("qtsz_zdbl"), row->Flag("qtsz_xgzdje")} : TopUpSettings();
}

void TopUpBonus::SaveSettings(const TopUpSettings &settings, const TopUpSettings &before)
{
    Transaction change(db_);
    change.Execute("lock table c_hyczqtsz in exclusive mode"); // else two stations leave two rows; reading goes on
    // Makes the row if there is none, with a factor of 0, so that the saving below has something
    // to update. It must follow the lock, so that a second station sees the row of the first.
    change.Execute("insert into c_hyczqtsz (qtsz_zdbl) select 0 where not exists (select from c_hyczqtsz)");
    const qint64 row = change.Value("select min(id) from c_hyczqtsz").toLongLong();
    // The settings row has no code and is found by its id alone.
    SaveSetupRow(change, "c_hyczqtsz", {{}, row}, Values(settings), Values(before));
    const auto mayChange = [](const TopUpSettings &of) { return of.mayChangeCredit ? "是" : "否"; };
    LogChange(change, "修改储值折兑", "储值折兑",
              {{"固定比例", before.bonusFactor.Shortest(), settings.bonusFactor.Shortest()},
               {"允许修改实际存入金额", mayChange(before), mayChange(settings)}},
              setupLogModule);
    change.Commit();
}
