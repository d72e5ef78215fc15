#pragma once

#include "core/table_lock.h"
#include "rules/tables/table_map.h"
#include "ui/forms/choice_dialog.h"

class QListWidget;
class ShownText;
class TableTiles;
class TextEdit;

// Picks a table without going back to the map.
class tfselectonedesk : public ChoiceDialog {
public:
    enum class Mode { Table, Bill }; // one that isn't occupied; or a bill of one that is
    tfselectonedesk(const QString &question, Mode mode, const QString &ownTable); // its code: it is never offered

    std::optional<TableChoice> Run();

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    void ShowArea(int entry);
    void Choose(int tile);
    std::optional<TTableInfo> BillAt(const TTableInfo &table);
    void SetChoice(const std::optional<TTableInfo> &choice);
    void TakeTyped();
    void Confirm();

    const Mode mode_;
    const QString ownTable_;
    TableMap map_;
    std::optional<TableChoice> choice_;
    std::optional<TableLock> lock_; // of the choice, from OK on
    TextEdit *search_;
    QListWidget *areas_;
    TableTiles *tiles_;
    ShownText *choiceLine_;
};
