#pragma once

#include "rules/ordering/order_saver.h"
#include "rules/table_service/front_screens.h"
#include "screens/ordering/line_commands.h"
#include "screens/ordering/order_screen_dialogs.h"
#include "ui/forms/tfbaseform.h"

enum class Lamp;

// What the ordering screens of both front desks do, whatever they look like. Nothing reaches the bill until it is
// saved.
class OrderScreen : public TFbaseform {
public:
    ~OrderScreen() override;

    OrderingEnd Run();
    void reject() override; // asks first when something was changed

protected:
    OrderScreen(tdm &dm, const OpenBill &bill, EmployeeDialog employee);

    virtual const OrderLine *CurrentLine() const = 0; // null when there is none
    virtual void ShowOrder() = 0;                     // after it has changed
    virtual void GoToNewest() = 0;                    // the line that was added last

    int CurrentPosition() const; // 0 when there is no line
    bool AddDish(const DishPick &pick);
    void AddTemporaryDish();
    void ButtonCommand(LineCommand command); // on the current line
    void ListenToLineKeys();                 // Del, F3 and F4
    void PrintMissedTickets();
    void PrintList();
    void Save(OrderingEnd next);
    void ShowTotalToGuests() const; // on their display at the till

    bool eventFilter(QObject *watched, QEvent *event) override; // in a watched field, Delete works on the order too

    tdm &dm_;
    PendingOrder order_;
    const OrderDialogs dialogs_;
    OrderCommands commands_;

private:
    void ShowNewest();
    void ShowRest();
    void ShowToGuests(Lamp lamp, Money amount) const;

    LineCommands lineCommands_;
    OrderSaver saver_;
};
