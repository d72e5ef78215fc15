#pragma once

#include "core/database.h"

#include <QTableWidget>

#include <functional>

// What guests may ask of the kitchen, to be ticked. A double click, Space or Enter ticks a row or unticks it.
class RequestCatalogue : public QTableWidget {
public:
    explicit RequestCatalogue(const Rows &requests);

    void Filter(const QString &text, const QString &category); // by code, request or its mnemonic; "-1" for all categories
    bool HasVisible() const;
    void Toggle();                       // the current row
    void Untick(const QString &request); // it was taken off the list of chosen ones
    Money Fee() const;                   // of the ticked rows that the filter shows

    std::function<void(const QString &request, bool ticked)> onToggled;

protected:
    void keyPressEvent(QKeyEvent *event) override;

private:
    const Rows requests_;
};
