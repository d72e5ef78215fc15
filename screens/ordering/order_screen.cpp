/*
 * Works on one bill's order in memory and ends with a result that tells the caller whether to go
 * on to settling. A button or key leads to a command object that changes order_; the subclass then
 * redraws its list, and the guests' display gets a unit price or the total. Saving goes through
 * saver_, whose HasSaved() decides whether Save() ends the screen and whether the destructor still
 * has to close the order.
 */
#include "screens/ordering/order_screen.h"

#include "devices/pole_display.h"
#include "rules/ordering/order_on_screen.h"
#include "rules/ordering/ticket_reprint.h"
#include "rules/receipts/screen_lists.h"
#include "screens/ordering/tfprintlostbill.h"
#include "ui/forms/commands.h"

#include <QKeyEvent>

// commands_, lineCommands_ and saver_ are handed order_, so the class must go on declaring it
// before them.
OrderScreen::OrderScreen(tdm &dm, const OpenBill &bill, EmployeeDialog employee)
    : TFbaseform("增加消费"), dm_(dm), order_(OpenOrder(dm, bill.number)),
      dialogs_(OrderScreenDialogs(std::move(employee))), commands_(dm, order_, dialogs_),
      lineCommands_(dm, order_, commands_), saver_(dm, order_)
{
    setObjectName("tfaddconsume");
    LeaveOnPageUp();
    ShowTotalToGuests();
}

OrderScreen::~OrderScreen()
{
    if (!saver_.HasSaved()) CloseOrder(dm_);
}

OrderingEnd OrderScreen::Run() { return exec() == Accepted ? OrderingEnd::Settle : OrderingEnd::Closed; }

int OrderScreen::CurrentAutoid() const
{
    const OrderLine *line = CurrentLine();
    return line ? line->position : 0;
}

bool OrderScreen::AddDish(const DishPick &pick)
{
    // Stays false when the command throws, so a failed dish isn't taken for the newest line.
    bool isAdded = false;
    ShowErrorsOf([&] { isAdded = commands_.AddDish(pick); });
    if (isAdded) ShowNewest();
    else ShowOrder(); // others may have taken the last portions: the list tells it now
    return isAdded;
}

void OrderScreen::AddTemporaryDish()
{
    if (commands_.AddTemporaryDish()) ShowNewest();
}

void OrderScreen::ShowNewest()
{
    ShowOrder();
    GoToNewest();
    // back() needs a line, so this may run only after a successful add.
    ShowToGuests(Lamp::UnitPrice, order_.lines.back().price);
}

void OrderScreen::ShowTotalToGuests() const { ShowToGuests(Lamp::Total, order_.Amount()); }

void OrderScreen::ShowToGuests(Lamp lamp, Money amount) const
{
    ShowOnPoleDisplay(PoleDisplayPort(dm_.printer), lamp, amount);
}

void OrderScreen::ButtonCommand(LineCommand command)
{
    const OrderLine *line = CurrentLine();
    bool isChanged = false;
    // Without a current line no command runs, yet the list is still redrawn below.
    ShowErrorsOf([&] { isChanged = line && lineCommands_.Run(command, line->position); });
    ShowOrder();
    if (isChanged) ShowTotalToGuests();
}

void OrderScreen::ListenToLineKeys()
{
    for (const auto &[key, command] : {std::pair{Qt::Key_Delete, LineCommand::DeleteOrReturn},
                                       {Qt::Key_F3, LineCommand::CookingNote},
                                       {Qt::Key_F4, LineCommand::Gift}})
        OnKey(this, key, [this, command = command] { ButtonCommand(command); });
}

bool OrderScreen::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::ShortcutOverride || static_cast<QKeyEvent *>(event)->key() != Qt::Key_Delete)
        return TFbaseform::eventFilter(watched, event);
    event->ignore(); // the field doesn't claim the key, so the window's shortcut gets it
    // True keeps the event from the field, which would otherwise accept it and use Delete on its
    // own text.
    return true;
}

void OrderScreen::PrintMissedTickets()
{
    ReprintTickets(dm_, order_, [&] { return tfprintlostbill(order_, CurrentAutoid()).Run(); });
}

void OrderScreen::PrintList() { PrintOrderList(dm_, order_); }

void OrderScreen::Save(OrderingEnd next)
{
    ShowTotalToGuests();
    ShowErrorsOf([this] { saver_.Save(); });
    // HasSaved() decides, not the lack of an error: an unsaved order keeps the screen open,
    // whichever end was asked for.
    if (saver_.HasSaved()) done(next == OrderingEnd::Settle ? Accepted : Rejected);
    else ShowRest();
}

void OrderScreen::reject()
{
    bool mayClose = false;
    // If the question ends in an error, mayClose is still false and the screen stays.
    ShowErrorsOf([&] { mayClose = saver_.MayClose(); });
    if (mayClose) done(Rejected);
    else ShowRest();
}

// Saving may have sent some of the order.
void OrderScreen::ShowRest()
{
    // Taken before the redraw, which may change the current line.
    const int chosen = CurrentAutoid();
    ShowOrder();
    if (!order_.Find(chosen)) GoToNewest();
    ShowTotalToGuests();
}
