#pragma once

#include "frontdesk/settlement/item_list.h"
#include "rules/members/members.h"
#include "rules/settlement/settlement_commands.h"
#include "ui/tfbaseform.h"

class QGroupBox;
class QLabel;
class QLineEdit;
class ShownText;

// Finds the member whose card pays, or who will pay later, by typing or with his card.
class TFsettlement_selectmember : public TFbaseform {
public:
    TFsettlement_selectmember(tdm &dm, MemberPurpose purpose, const std::vector<SettlementLine> &lines);

    std::optional<MemberChoice> Run();

protected:
    bool eventFilter(QObject *watched, QEvent *event) override; // the keys of the search box

private:
    QLayout *MakeSearch();
    QWidget *MakeMember();
    QWidget *MakeItems();
    void FindMembers();
    void ShowMember();
    void ReadCard();
    void GoOn(); // from the search to what is next
    void Confirm();
    const Row *Member() const;

    tdm &dm_;
    const MemberPurpose purpose_;
    const std::vector<SettlementLine> &lines_;
    const bool onlyByCard_;
    QLineEdit *search_;
    QPushButton *read_, *ok_;
    Rows members_;
    ItemList<Row> *list_;
    std::vector<ShownText *> facts_;
    QLabel *photo_;
    QGroupBox *itemBox_;
    std::vector<CardItem> items_;
    ItemList<CardItem> *itemList_;
};
