#pragma once

#include <QWidget>

class QPlainTextEdit;

// A sample receipt, in letters as wide as the printer's. Its button lets it take the place of the fields beside it.
class ReceiptView : public QWidget {
public:
    explicit ReceiptView(QWidget *fields);

    void ShowLines(const QStringList &lines);

private:
    QPlainTextEdit *paper_;
};
