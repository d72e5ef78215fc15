#pragma once

#include "bookings/entry/dish_lines.h"
#include "rules/bookings/customers.h"

#include <QTabWidget>

class FactsPanel;

namespace bookings {

// The lower half of the booking dialog: its tables, what is known of the customer, its dishes.
class BookingPages : public QTabWidget {
public:
    explicit BookingPages(const Booking &booking);

    std::vector<BookedTable> Tables() const;
    std::vector<BookedDish> Dishes() const { return dishes_->Value(); }

    void ShowCustomer(const Customer &customer);
    void OfferDishes(bool isOffered);

    enum Page { TablesPage, CustomerPage, BillsPage, BookingsPage, DishesPage };

private:
    QWidget *MakeTablesPage(const QString &booked); // the table that is changed
    QWidget *MakeCustomerPage();
    QWidget *MakeDishesPage();
    void AddTables(const std::vector<BookedTable> &tables);

    Grid *tables_, *bills_, *bookings_;
    FactsPanel *details_;
    DishLines *dishes_;
};

} // namespace bookings
