#pragma once

class QDateTimeEdit;
class QLineEdit;

// What is typed after a click replaces what was there.

// The first click selects the whole text, and so does a double click. The next one, or one after something was typed,
// places the cursor as usual.
void SelectTextOnClick(QLineEdit &field);
// A click selects the part of the date or time that it hits.
void SelectClickedSection(QDateTimeEdit &field);
