#pragma once

#include <QBoxLayout>
#include <QLabel>

// A caption and its field, behind what the row has.
inline void AddCaptioned(QBoxLayout *row, const QString &caption, QWidget *field, int stretch = 0)
{
    auto *label = new QLabel(caption);
    label->setBuddy(field);
    row->addWidget(label);
    row->addWidget(field, stretch);
}
