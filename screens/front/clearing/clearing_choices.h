#pragma once

#include "rules/accounts/data_clearing.h"

#include <QWidget>

#include <map>

class CodeEdit;
class DateTimeEdit;
class QCheckBox;
class QGridLayout;
class QProgressBar;

// The tick boxes of the data clearing, with their ranges.
class ClearingChoices : public QWidget {
public:
    enum class Place { CleanUp, Wizard }; // the wizard offers no single bill, and its boxes don't exclude each other

    explicit ClearingChoices(Place place);

    ClearingChoice Value() const;
    DataClearing::Outcome Clear(); // what is ticked

private:
    struct Range {
        DateTimeEdit *from, *to;
    };

    QWidget *MakeRange(Clearing what, const QString &caption);
    QWidget *MakeInput(Clearing what);
    void ExcludeCovered();

    const Place place_;
    std::map<Clearing, QCheckBox *> boxes_;
    std::map<Clearing, Range> ranges_;
    CodeEdit *bill_ = nullptr;
    QProgressBar *progress_;
};
