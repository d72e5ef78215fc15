#pragma once

#include "devices/cards/card_reader.h"

#include <QGroupBox>

#include <functional>

class QComboBox;
class QPushButton;

// Which reader there is, and whether it is connected. The chosen type holds from the next connection on.
class ReaderPanel : public QGroupBox {
public:
    using Say = std::function<void(const QString &status)>;
    explicit ReaderPanel(Say say);

    CardKind ChosenKind() const;
    void OnKindChosen(std::function<void(CardKind kind)> listener) { kindChosen_ = std::move(listener); }

    void Connect();
    CardReader *Reader() const { return reader_.get(); } // null until it is connected
    CardReader *ReaderOrRefuse() const;                  // tells the operator when there is none
    QList<QWidget *> Fields() const;

private:
    void ShowKind();

    const Say say_;
    std::function<void(CardKind)> kindChosen_;
    QComboBox *kind_;
    QComboBox *port_;
    QComboBox *speed_;
    QPushButton *connect_;
    std::unique_ptr<CardReader> reader_;
};
