#pragma once

#include "ui/forms/shown_text.h"

#include <vector>

class QGridLayout;

// Captions with what they name behind them, so many in a row. In an EditDialog, AddField does the same with a
// ShownText.
class FactsPanel : public QWidget {
public:
    struct Fact {
        QString caption;
        QString value = {};
        QString role = {}; // how the value looks: "title", "footer", "amount"
    };
    static constexpr int OneRow = 0; // all of them side by side, from the left

    explicit FactsPanel(int inRow, const std::vector<Fact> &facts = {});

    ShownText *Add(const Fact &fact);
    ShownText *AddAmount(const Fact &fact, int points = 0); // at the right end of its cell; 0: of the usual size
    void AddBeside(QWidget *widget);                        // at the left end of the cell of the amount added last
    void NextRow();                                         // the rest of this row stays empty

    void Set(const QString &caption, const QString &value);
    void LetWrap(const QString &caption); // its value may take several lines
    void SetShown(const QString &caption, bool isShown);

private:
    QLabel &Caption(const QString &text) const;

    QGridLayout *rows_;
    std::vector<QLabel *> captions_;
    int inRow_, row_ = 0, place_ = 0;
};

void SetTextSize(QWidget &widget, int points);
