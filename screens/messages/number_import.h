#pragma once

#include "devices/sheets/sheet_reader.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/tfbaseform.h"

// Reads telephone numbers from a file and shows them, one on each line.
class NumberImport : public TFbaseform {
public:
    std::optional<QString> Run(); // the numbers; nothing when it was left
    virtual void Load(const QString &path) = 0;

protected:
    explicit NumberImport(const QString &fileFilter);

    QHBoxLayout *const options_; // on how the file is read
    QPlainTextEdit *const list_;
};

class TF_SMS_Txt : public NumberImport {
public:
    TF_SMS_Txt();
    void Load(const QString &path) override;

private:
    void Split();

    QString loaded_;
    ChoiceEdit *separator_;
    QLineEdit *otherSeparator_;
};

class TF_SMS_Excel : public NumberImport {
public:
    TF_SMS_Excel();
    void Load(const QString &path) override;

private:
    void ReadColumn();

    std::optional<SheetReader> sheet_;
    NumberEdit *column_;
};
