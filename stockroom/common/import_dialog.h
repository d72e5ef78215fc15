#pragma once

#include "devices/sheets/sheet_reader.h"
#include "stockroom/common/stock_form.h"
#include "ui/forms/entry_fields.h"

class QStackedLayout;
class QVBoxLayout;

namespace stockroom {

// An import from a worksheet. On its first page the file is chosen and its columns are named; the second tells what
// came of it.
class ImportDialog : public StockForm {
public:
    void Open(const QString &path); // a file that can't be read changes nothing

protected:
    struct Texts {
        QString title;
        QString unreadable;         // before the reason
        QString start, leave;       // the first page's buttons
        QString report, afterwards; // the second page's heading and button
    };
    ImportDialog(const Texts &texts, int mostColumns);

    QGridLayout *AddStep(const QString &heading);
    void AddFileChoice(QGridLayout *rows, const QString &caption);
    // It stands on the column with this heading, where the sheet has one.
    enum class Need { Required, Optional };
    ChoiceEdit *AddColumnChoice(QGridLayout *rows, const QString &caption, const QString &heading, Need need);
    static int ColumnIn(const ChoiceEdit *choice);

    virtual void CheckColumns() const = 0;
    virtual QStringList Import(const SheetReader &sheet) = 0; // gives the report

private:
    struct ColumnChoice {
        ChoiceEdit *list;
        QString heading;
        Need need;
    };
    QWidget *MakeReportPage();
    void Browse();
    void Start();

    const Texts texts_;
    const int mostColumns_;
    std::optional<SheetReader> sheet_;
    std::vector<ColumnChoice> choices_;
    QStackedLayout *pages_;
    QVBoxLayout *steps_;
    TextEdit *path_ = nullptr;
    QPlainTextEdit *report_;
};

} // namespace stockroom
