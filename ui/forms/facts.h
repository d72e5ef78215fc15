#pragma once

#include <QString>

#include <vector>

class QGridLayout;

// Something to read in a form: its caption, what it says, and how that looks ("title", "footer").
struct Fact {
    QString caption, value;
    QString role = {};
};

QGridLayout *FactsLayout(const std::vector<Fact> &facts); // two in a row
