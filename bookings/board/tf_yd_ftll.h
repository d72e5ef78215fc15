#pragma once

#include "bookings/board/board_view.h"
#include "core/poller.h"
#include "devices/sheets/sheet_writer.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/tfbaseform.h"

class FactsPanel;

namespace bookings {

// Every table at every meal period, for up to 30 days.
class TF_yd_ftll : public TFbaseform {
public:
    TF_yd_ftll();

    void Poll(); // as the timer does it: the window doesn't wait
    BoardView &View() { return *view_; }

private:
    QBoxLayout *MakeFilters();
    void Find();
    void Load(); // asks the last question again
    void Activate();
    QString Describe(BoardView::Place place, const QString &beforeDay) const;
    SheetWriter Sheet() const;

    Poller poller_;
    QStringList periodNames_;
    BookingBoard::Question question_;
    DateEdit *start_;
    NumberEdit *days_;
    ChoiceEdit *period_ = nullptr, *type_;
    FactsPanel *facts_;
    BoardView *view_;
};

} // namespace bookings
