#pragma once

#include "ui/forms/tfbaseform.h"

class NoteFormats;
class PopupMenu;
class QTextEdit;
class TextEdit;

// The cashier's notes: one text, saved beside the program after every change.
class tfnote : public TFbaseform {
public:
    tfnote(); // throws when the notes are there but can't be read, so that nothing is saved over them

    void done(int result) override;

private:
    QWidget *MakeBar();
    void FillMenu(PopupMenu &menu);
    void Load();
    void Save();
    void Find();

    QTextEdit *editor_;
    TextEdit *search_;
    NoteFormats *formats_;
    qsizetype searchFrom_ = 0;
    bool isUnsaved_ = false; // and the operator has been told
};

void ShowNotes();
