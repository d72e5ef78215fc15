#pragma once

#include "core/table_lock.h"
#include "rules/tables/table_map.h"
#include "ui/forms/choice_dialog.h"
#include "ui/forms/entry_fields.h"

// Guests change tables. The window stays above the map, which is worked meanwhile, and holds their table until it
// closes.
class tfchangetable : public ChoiceDialog {
public:
    struct Map {
        std::function<std::vector<TTableInfo>()> tiles; // those shown now: a typed name is looked for among them
        std::function<void()> refresh;
    };
    tfchangetable(QWidget &mainWindow, Map map);

    void ShowChangeTable(const TableChoice &from, TableLock lock); // in place of what it was shown for
    void Offer(const TTableInfo &tile);                            // chosen on the map: a free one becomes the target
    void done(int result) override;

private:
    void SetTarget(const TableChoice &table);
    void PickTarget();
    std::optional<TableChoice> FindTarget(const QString &name) const;
    void Move();

    const Map map_;
    TableChoice from_;
    TableChoice picked_; // counts while its name stands in the box: two tables may have the same
    std::optional<TableLock> lock_;
    ShownText *oldTable_;
    TextEdit *newTable_;
    QCheckBox *tellKitchen_;
};
