#pragma once

#include "rules/bookings/booking_board.h"

#include <QAbstractScrollArea>

namespace bookings {

// Shows a board in the colours and signs of the table map. Its captions stay in place while the days scroll.
class BoardView : public QAbstractScrollArea {
public:
    enum class Kind {
        OnePeriod,  // its cells tell the time
        AllPeriods, // its lines tell the period
    };
    explicit BoardView(Kind kind);

    struct Place {
        int line, day;
        bool operator==(const Place &) const = default;
    };

    void SetBoard(BookingBoard board); // the same table and day stay chosen
    const BookingBoard &Board() const { return board_; }
    std::optional<Place> Current() const; // nothing until a cell was chosen, or when the board doesn't show it
    QRect RectOf(Place place) const;      // in the viewport

    // What stands at the left of a line, and in a cell.
    QStringList Captions() const;
    QStringList TextsOf(int line) const;
    QString TextOf(Place place) const;

    std::function<void()> onChosen;
    std::function<void()> onActivated; // by a double click or Enter
    std::function<QString(Place place)> hint;

protected:
    void paintEvent(QPaintEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    bool viewportEvent(QEvent *event) override;

private:
    QRect CellArea() const;
    QSize CellSize() const;
    std::optional<Place> PlaceAt(QPoint point) const;
    void Remember(Place place);
    void Choose(Place place);
    void FitScrollBars();
    void PaintCell(QPainter &painter, Place place, bool isChosen) const;
    void PaintDay(QPainter &painter, int day) const;
    void PaintCaptions(QPainter &painter, int firstLine, int endLine) const;

    const Kind kind_;
    BookingBoard board_;
    struct Chosen {
        qint64 table;
        QString period;
        QDate day;
    };
    std::optional<Chosen> chosen_;
};

} // namespace bookings
