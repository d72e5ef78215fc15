#pragma once

#include "chipwriter/card_batch.h"
#include "chipwriter/card_page.h"
#include "ui/forms/boxes.h"

#include <QTimer>

class BatchRows;
class QCheckBox;
class QLabel;
class QLineEdit;
class QProgressBar;
class QSpinBox;
class QTreeView;

// Numbered cards, one after the other.
class BatchPage : public CardPage {
public:
    explicit BatchPage(const CardDesk &desk);

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    void AddSeriesFields();
    QWidget *MakeList();
    QLineEdit *AddTextBox(QGridLayout *rows, const QString &caption, const QString &text, const QString &typed);

    void Start();
    void Stop();
    void Pause();
    void Tick();
    void ShowState();
    void ExportLog();

    BoxPrompts prompts_;
    CardBatch batch_;
    QTimer timer_;

    QWidget *series_;
    QLineEdit *prefix_;
    QLineEdit *start_;
    QLineEdit *suffix_;
    QSpinBox *count_;
    QCheckBox *skip4_;
    QCheckBox *skip7_;
    BatchRows *rows_;
    QTreeView *list_;
    QLabel *empty_;
    QProgressBar *progress_;
    QPushButton *log_;
    QPushButton *startStop_;
    QPushButton *pause_;
};
