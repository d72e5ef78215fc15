#pragma once

#include <QComboBox>

// A list that also takes any other text. What is typed stays as it is typed: nothing completes it to an entry that only
// begins alike.
class TypedChoice : public QComboBox {
public:
    TypedChoice()
    {
        setEditable(true);
        setInsertPolicy(NoInsert);
        setCompleter(nullptr);
        setSizeAdjustPolicy(AdjustToMinimumContentsLengthWithIcon); // a long name doesn't widen the window
    }
    QString Value() const { return currentText().trimmed(); }
};
