#pragma once

#include <QString>

#include <functional>
#include <optional>

class QLineEdit;
class QObject;
class tdm;

// Reads the number of the member card on the reader, as printer.ini [four] describes it. Nobody waits for the reader:
// the window hears of the result later, if it is still there. Without a number the operator has been told why.
void ReadMemberCardNo(tdm &dm, QObject *window, std::function<void(const std::optional<QString> &number)> onRead);

// The same in the member programs, if reading is switched on: the number goes into the field.
void ReadMemberCardToEdit(tdm &dm, QLineEdit *edit, std::function<void()> onRead = {});
bool HasCardReader(const tdm &dm); // else the operator has been told
