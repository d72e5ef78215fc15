#pragma once

#include <QByteArrayList>

class Grid;

// These columns take room only while a row has something in them. To be said before the first rows are set.
void HideWhileEmpty(Grid &grid, const QByteArrayList &fields);
