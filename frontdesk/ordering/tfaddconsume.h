#pragma once

#include "rules/ordering/order_saver.h"
#include "rules/table_service/front_screens.h"
#include "screens/ordering/line_commands.h"
#include "ui/forms/tfbaseform.h"

class DishPane;
class DishRanking;
class OrderPane;
class QBoxLayout;
enum class Lamp;

// The ordering screen: dishes at the left, the bill's order at the right. Nothing reaches the bill until it is saved.
class tfaddconsume : public TFbaseform {
public:
    enum Next { OnlyOrder, MaySettle }; // whether the bill can be settled from here
    tfaddconsume(tdm &dm, const OpenBill &bill, DishRanking &ranking, Next next);
    ~tfaddconsume() override;

    OrderingEnd Run();
    void reject() override; // asks first when something was changed

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void MakeHead(QBoxLayout *page);
    void MakeFoot(QBoxLayout *page, Next next);
    void MakeKeys();
    bool AddDish(const DishPick &pick);
    void AddTemporaryDish();
    void AddLinkedTable();
    void PrintMissedTickets();
    void ShowNewest();
    void ShowToGuests(Lamp lamp, Money amount) const; // on their display at the till
    void ButtonCommand(LineCommand command);          // on the current line
    void Save(int result);

    tdm &dm_;
    PendingOrder order_;
    OrderCommands commands_;
    LineCommands lineCommands_;
    OrderSaver saver_;
    DishPane *dishes_;
    OrderPane *pane_;
};
