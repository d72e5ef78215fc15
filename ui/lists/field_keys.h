#pragma once

#include <functional>

class Grid;
class QWidget;

void OnEnter(QWidget *field, std::function<void()> action);
void SteerFrom(QWidget *field, Grid *list); // Up and Down in the field move through the list
