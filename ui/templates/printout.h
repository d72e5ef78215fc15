#pragma once

#include "ui/templates/report_template.h"

class QPagedPaintDevice;
class QPageRanges;
class QPainter;
class QPrinter;

// What is put on paper page by page. It is previewed, printed, or kept as a PDF file.
class Printout {
public:
    virtual ~Printout() = default;

    virtual int PageCount() const = 0;
    virtual void PaintPage(QPainter &painter, int page) const = 0; // from 0 on, in the screen's pixels
    QSizeF PageSize() const;                                       // with the margins, likewise

    bool AskAndPrint() const; // the operator chooses printer, copies and pages; false when he cancels
    void Print(QPrinter &printer) const;
    void SavePdf(const QString &path) const;

protected:
    Printout(const QString &name, const Paper &paper) : name_(name), paper_(paper) {}

    virtual void SetPaperOf(QPagedPaintDevice &device) const;

    QString name_; // of the print job
    Paper paper_;

private:
    void PaintOn(QPagedPaintDevice &device, const QPageRanges &wanted) const; // none: all
};
