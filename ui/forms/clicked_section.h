#pragma once

class QDateTimeEdit;

// A click into this date or time selects the part that it hits, so that typed digits replace it.
void SelectClickedSection(QDateTimeEdit &field);
