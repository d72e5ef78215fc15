#pragma once

#include "rules/settlement/settlement_commands.h"
#include "ui/forms/choice_dialog.h"

class CardItemList;
class Grid;
class MemberPanel;
class QLineEdit;

// Finds the member whose card pays, or who will pay later: by typing, or with his card.
class TFsettlement_selectmember : public ChoiceDialog {
public:
    TFsettlement_selectmember(tdm &dm, MemberPurpose purpose, const std::vector<SettlementLine> &lines);

    std::optional<MemberChoice> Run();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override; // the keys of the search box
    void resizeEvent(QResizeEvent *event) override;

private:
    QLayout *MakeSearch();
    void FindMembers();
    void ShowMember();
    void ReadCard();
    void GoOn(); // from the search to what is next
    void SayWhyNobody();
    void Confirm();

    tdm &dm_;
    const MemberPurpose purpose_;
    const std::vector<SettlementLine> &lines_;
    const bool onlyByCard_;
    QLineEdit *search_;
    QPushButton *read_, *ok_;
    Grid *list_;
    MemberPanel *member_;
    CardItemList *items_;
};
