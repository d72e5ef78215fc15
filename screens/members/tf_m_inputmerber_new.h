#pragma once

#include "rules/members/member_import.h"
#include "ui/forms/tfbaseform.h"

class ChoiceEdit;
class QPlainTextEdit;
class QProgressBar;
class QStackedWidget;

// Imports members from a spreadsheet: which column holds what, then a line on each row.
class TF_M_InputMerber_New : public TFbaseform {
public:
    explicit TF_M_InputMerber_New(const MemberVariant &variant);

    void Open(const QString &path);

private:
    QWidget *MakeColumnsPage();
    QWidget *MakeResultsPage();
    void Import();

    const MemberVariant &variant_;
    std::optional<SheetReader> sheet_;
    QStackedWidget *pages_;
    QLineEdit *path_;
    std::vector<ChoiceEdit *> columns_; // of each field
    QPushButton *start_;
    QPlainTextEdit *results_;
    QProgressBar *progress_;
};
