#pragma once

#include <functional>

class Grid;
class QLineEdit;
class QWidget;

void OnEnter(QWidget *field, std::function<void()> action);
void SteerFrom(QWidget *field, Grid *list);     // Up and Down in the field move through the list
void LeadDownTo(QWidget *field, QWidget *list); // Down in the field gives the list the focus
void SelectOnEntering(QLineEdit *field);        // also by a click
