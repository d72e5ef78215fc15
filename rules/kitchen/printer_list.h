#pragma once

#include "core/seen_row.h"

// c_dyjxx: a printer that the print monitor reaches itself.
struct ListedPrinter {
    enum Kind { OnNetwork, OnSerialPort };

    SeenRow row; // new without an id
    QString name;
    Kind kind = OnNetwork;
    QString address;           // of one on the network
    QString serialPort;        // "COM1" …, of one on a serial port
    int portOrBaudRate = 9100; // TCP port or baud rate
    QString remark;

    static ListedPrinter From(const Row &row);
    QString Address() const { return kind == OnNetwork ? address : serialPort; }
};

class PrinterList {
public:
    explicit PrinterList(Database &db) : db_(db) {}

    Rows List() const;         // with "address", whatever their kind
    QStringList Names() const; // sorted

    // Another printer that has the name or the address already.
    bool NameTaken(const ListedPrinter &printer) const;
    bool AddressTaken(const ListedPrinter &printer) const;

    QString Save(const ListedPrinter &printer, const ListedPrinter &before = {}); // its number
    void Remove(const SeenRow &printer); // routes that lead to it stay as they are

private:
    Database &db_;
};
