#pragma once

#include "rules/tables/table_map.h"
#include "ui/forms/choice_dialog.h"

class TableTiles;
class TextEdit;

// Which of the bills at a shared table is meant?
class TFSelectJoinTable : public ChoiceDialog {
public:
    explicit TFSelectJoinTable(std::vector<TTableInfo> bills);

    std::optional<TTableInfo> Run();

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    void TakeTyped();
    void Confirm();

    TextEdit *search_;
    TableTiles *bills_;
};
