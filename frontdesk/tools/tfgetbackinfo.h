#pragma once

#include "ui/forms/tfbaseform.h"

class MemoEdit;
class TextEdit;

// A problem or a wish, mailed to the maker of the suite.
class TFgetbackinfo : public TFbaseform {
public:
    TFgetbackinfo();

private:
    void Submit();

    TextEdit *customer_, *phone_, *email_;
    MemoEdit *text_;
};

void ShowFeedback();
