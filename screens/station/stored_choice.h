#pragma once

#include <QComboBox>

// A list for something that the settings know by its name. What isn't offered at the moment leaves it without a choice,
// but isn't lost as long as nobody chooses anew.
class StoredChoice : public QComboBox {
public:
    // `none` stands first and means an empty name.
    explicit StoredChoice(const QStringList &names, const QString &none = {});

    void SetNames(const QStringList &names); // what is chosen stays so while it is offered
    void SetValue(const QString &name);
    QString Value() const;
    bool HasChoice() const { return currentIndex() >= 0; }

private:
    QString none_, stored_;
    QStringList names_;
};
