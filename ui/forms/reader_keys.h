#pragma once

#include <QObject>
#include <QPointer>
#include <QVariant>

#include <vector>

class QLineEdit;
class QWidget;

// Card readers and barcode scanners type like a keyboard, only faster than a hand. Fields for codes, searches and
// passwords take it (TakesCodes). Those for numbers, names and notes get their old text back, and the Enter behind it
// does nothing there, nor at a question or in a list. A box says so. A list can also lead it to a field for codes.
class ReaderKeys : public QObject {
public:
    static ReaderKeys &Watch(); // from the first call on

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    struct Touched {
        QPointer<QWidget> field;
        QVariant value; // before the reader
        bool wasSelected;
    };

    ReaderKeys();
    void Remember(QWidget &field);
    void TakeBack();
    void Tell();

    quint64 latest_ = 0; // key, by the clock of the keys
    QString code_;       // typed in quick succession
    std::vector<Touched> touched_;
    bool isTelling_ = false;
};

// Whatever a reader types while the list has the focus goes into the field, with its Enter.
void ReadCodesInto(QLineEdit &field, QWidget &list);
// What the box says besides as long as this window is open: where a card is to be read.
void SetReaderHint(QWidget &window, const QString &hint);
