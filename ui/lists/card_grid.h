#pragma once

#include <QAbstractScrollArea>

#include <functional>

// Painted cards in rows, scrolled up and down or turned page by page: tables, bills, dishes. One of them may be chosen.
// Only what is visible is painted, so hundreds of cards cost nothing.
class CardGrid : public QAbstractScrollArea {
public:
    struct Measures {
        QSize card{96, 74};
        int gap = 5;
        int bandHeight = 24; // of the band above a group
        bool scrolls = true; // else the grid is made as high as it needs
        QSize cell = {};     // with one there are pages: of so many cards as cells fit. The cards grow to fill the page
        bool countsEveryTap = false; // a double click is two taps
        bool wheelTurnsPages = false;
    };
    using Paint = std::function<void(QPainter &painter, const QRect &place, int index)>;

    CardGrid(Measures measures, Paint paintCard, QWidget *parent = nullptr);

    void SetCards(int count);
    // Each group begins on a row of its own, below a band; `firstCards` are the cards that begin one.
    void SetGroups(int count, std::vector<int> firstCards, Paint paintBand);

    int Chosen() const { return chosen_; }  // -1: none
    void Choose(int card, bool scrollToIt); // doesn't call onChosen
    QRect PlaceOf(int card) const;          // in the viewport
    QSize SizeFor(int cardsInRow) const;    // to show everything without scrolling
    bool TakeKey(int key);                  // arrow keys and Enter; false when it had nothing to do

    // A card that isn't on the page shown is not chosen.
    int PageNo() const { return page_ + 1; }
    int PageCount() const;
    QString PageText() const;
    int FirstOnPage() const { return page_ * CardsOnPage(); }
    int EndOfPage() const { return std::min(count_, FirstOnPage() + CardsOnPage()); }
    void TurnPage(int step);

    QString emptyText;
    std::function<void()> onPaged;          // another page, or other cards on it
    std::function<void(int card)> onTapped; // on the press, after onChosen
    std::function<void(int card)> onChosen; // by mouse or arrow keys; -1 beside all cards
    std::function<void(int card)> onOpened; // double click or Enter

protected:
    void paintEvent(QPaintEvent *event) override;
    void focusInEvent(QFocusEvent *event) override;
    void focusOutEvent(QFocusEvent *event) override;
    void resizeEvent(QResizeEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void mouseDoubleClickEvent(QMouseEvent *event) override;
    void mouseMoveEvent(QMouseEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;

private:
    struct Layout {
        std::vector<QRect> cards, bands;
        int height = 0;
    };
    Layout Arrange(int width) const;
    Layout ArrangePage() const;
    bool HasPages() const { return measures_.cell.isValid(); }
    QSize Cells() const; // columns and rows of a page
    int CardsOnPage() const;
    void Rearrange();
    void PaintFocus(QPainter &painter) const;
    int CardAt(const QPoint &point) const; // in the viewport
    int Neighbour(int key) const;
    void Pick(int card);

    Measures measures_;
    Paint paintCard_, paintBand_;
    int count_ = 0, chosen_ = -1, page_ = 0;
    std::vector<int> groups_;
    Layout layout_;
};
