#pragma once

#include <QString>

class QImage;

// A picture file as the bytes that print it: bands of 24 dots, black and white.
class TPosPrintBmp {
public:
    explicit TPosPrintBmp(const QString &fileName) : fileName_(fileName) {}

    QByteArray GetPrintData() const; // throws when the file is no picture

private:
    QImage LoadMonochrome() const;
    static void WriteRaster(QByteArray &data, const QImage &picture);

    QString fileName_;
};
