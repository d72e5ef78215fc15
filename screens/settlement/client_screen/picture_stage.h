#pragma once

#include <QWidget>

// Shows the files of a folder one after the other, round and round, as large as they fit.
class PictureStage : public QWidget {
protected:
    explicit PictureStage(const QString &folder = {}, const QStringList &patterns = {}); // by pattern, then by name

    QString NextFile();
    void ShowPicture(const QImage &picture);
    void paintEvent(QPaintEvent *event) override;

    QStringList files_;

private:
    qsizetype next_ = 0;
    QImage picture_;
};
