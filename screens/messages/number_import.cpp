#include "screens/messages/number_import.h"

#include "core/gbk_text.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/file_choice.h"

#include <QStringDecoder>

namespace {

constexpr qint64 largestTextFile = 4 << 20; // bytes
constexpr int lastSheetRow = 65535;

// Editors write Unicode, with or without a mark, or GBK.
QString TextOf(const QByteArray &bytes)
{
    QStringDecoder unicode(QStringConverter::encodingForData(bytes).value_or(QStringConverter::Utf8));
    const QString text = unicode(bytes);
    return unicode.hasError() ? GbkText(bytes) : text;
}

} // namespace

NumberImport::NumberImport(const QString &fileFilter)
    : TFbaseform("导入手机号"), options_(new QHBoxLayout), list_(new QPlainTextEdit)
{
    list_->setObjectName("numbers");
    auto *top = new QHBoxLayout;
    AddButton(top, "选择文件", [this, fileFilter] {
        const QString path = ChooseFile("选择文件", fileFilter);
        if (!path.isEmpty()) Load(path);
    });
    top->addStretch();
    top->addLayout(options_);

    auto *page = new QVBoxLayout(this);
    page->setContentsMargins(14, 14, 14, 14);
    page->setSpacing(10);
    page->addLayout(top);
    page->addWidget(list_, 1);
    QHBoxLayout *bar = AddButtonRow(page);
    AddMainButton(bar, "确定", [this] { accept(); });
    AddCancelButton(bar, "退出");
    resize(460, 440);
}

std::optional<QString> NumberImport::Run()
{
    if (exec() != Accepted) return {};
    return list_->toPlainText().trimmed();
}

TF_SMS_Txt::TF_SMS_Txt()
    : NumberImport("文本文件 (*.txt *.TXT)"),
      separator_(new ChoiceEdit(
          {{"\n", "回车"}, {",", "逗号(,)"}, {";", "分号(;)"}, {" ", "空格( )"}, {"other", "其它"}}, "\n")),
      otherSeparator_(new QLineEdit)
{
    AddCaptioned(options_, "分隔符：", separator_);
    otherSeparator_->setObjectName("otherSeparator");
    otherSeparator_->setFixedWidth(60);
    otherSeparator_->setEnabled(false);
    options_->addWidget(otherSeparator_);
    connect(separator_, &QComboBox::currentIndexChanged, this, [this] {
        otherSeparator_->setEnabled(separator_->Value() == "other");
        if (otherSeparator_->isEnabled()) otherSeparator_->setFocus();
        Split();
    });
    connect(otherSeparator_, &QLineEdit::textChanged, this, [this] { Split(); });
}

void TF_SMS_Txt::Load(const QString &path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly) || file.size() > largestTextFile) throw Error("无法读取文件[" + path + "]！");
    loaded_ = TextOf(file.read(largestTextFile)).trimmed();
    Split();
}

void TF_SMS_Txt::Split()
{
    const QString separator = otherSeparator_->isEnabled() ? otherSeparator_->text() : separator_->Value();
    list_->setPlainText(separator.isEmpty() ? loaded_ : QString(loaded_).replace(separator, "\n"));
}

TF_SMS_Excel::TF_SMS_Excel() : NumberImport("电子表格 (*.xls *.xlsx *.XLS *.XLSX)"), column_(new NumberEdit(1))
{
    AddCaptioned(options_, "手机号所在列：", column_);
    connect(column_, &QLineEdit::textChanged, this, [this] { ReadColumn(); });
}

void TF_SMS_Excel::Load(const QString &path)
{
    try {
        sheet_ = SheetReader::Aside(path);
    } catch (const Error &error) {
        throw Error("打开EXCEL失败,错误信息:" + error.Text());
    }
    ReadColumn();
}

void TF_SMS_Excel::ReadColumn()
{
    if (!sheet_ || column_->Value() == 0) return;
    QStringList numbers;
    for (int row = 0; row < lastSheetRow; ++row) {
        const QString number = sheet_->Text(row, column_->Value() - 1);
        if (number.isEmpty()) break;
        numbers << number;
    }
    list_->setPlainText(numbers.join('\n'));
}
