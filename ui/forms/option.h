#pragma once

#include <QString>

// One entry of a drop-down list: what is stored and what the operator reads.
struct Option {
    QString code;
    QString name;
    qint64 id = 0; // of the row that it stands for
};
