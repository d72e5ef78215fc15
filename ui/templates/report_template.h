#pragma once

#include <QMarginsF>
#include <QSizeF>
#include <QString>

class QFont;

// What a report is printed on, in millimetres.
struct Paper {
    QSizeF size; // a roll has the height 0: it is as long as what is printed
    QMarginsF margins;

    bool IsRoll() const { return size.height() == 0; }
    QSizeF Inside() const { return size.shrunkBy(margins); }
    bool HasRoom() const; // a printer could take it, and its margins leave space to print on
};

// A file in the folder "report": a line that names the paper, "paper 80 x 0 margins 4 3 4 8" (left, top, right,
// bottom), then HTML. "[名称]" stands for the value of that name. A table row that names a field of the lines is repeated
// for each of them.
struct ReportTemplate {
    QString fileName; // "settlement.rgf"
    Paper paper;
    QString html;

    static ReportTemplate Load(const QString &fileName); // throws when it is missing or damaged
    void Save() const;                                   // when that fails, the file stays as it was

    static QFont Font(); // of the texts that name none
    static double PixelsPerMillimetre();
};
