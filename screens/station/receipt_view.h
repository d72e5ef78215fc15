#pragma once

#include <QWidget>

class QPlainTextEdit;

// For a sample of what will be printed, in letters as wide as the printer's.
QPlainTextEdit *SamplePaper(double points);

// A sample receipt. Its button lets it take the place of the fields beside it.
class ReceiptView : public QWidget {
public:
    explicit ReceiptView(QWidget *fields);

    void ShowLines(const QStringList &lines);

private:
    QPlainTextEdit *paper_;
};
