#pragma once

#include "ui/forms/edit_dialog.h"

// An EditDialog that writes nothing itself: it gives back what was entered.
template <class Answer, class Dialog = EditDialog> class AnswerDialog : public Dialog {
public:
    using Dialog::Dialog;

    std::optional<Answer> Run() { return Dialog::Run() ? answer_ : std::nullopt; } // nothing when it was cancelled

protected:
    void OnAnswer(std::function<Answer()> read) // in place of OnSave
    {
        this->LeaveLogToRule();
        this->OnSave([this, read = std::move(read)] {
            answer_ = read();
            return QString();
        });
    }

private:
    std::optional<Answer> answer_;
};
