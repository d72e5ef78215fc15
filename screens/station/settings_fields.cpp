/*
 * Supplies the small fields, labels and number checks that the settings pages share, so that they
 * look and judge alike.
 */
#include "screens/station/settings_fields.h"

namespace {

// As wide as the longest caption of the panels, in whatever font the page has.
class WideCaption : public QLabel {
public:
    using QLabel::QLabel;

    QSize sizeHint() const override
    {
        // Measured anew with the label's own font, so the width follows a change of font.
        QLabel longest("选择小票打印机：");
        longest.setFont(font());
        return longest.sizeHint();
    }
};

} // namespace

// Settings store the position in this list, so entries must keep their order.
const QStringList &PrintSizes()
{
    static const QStringList sizes = {"正常样式", "倍高样式", "倍宽样式", "倍高倍宽样式"};
    return sizes;
}

NumberEdit *NarrowNumberEdit(const QString &name)
{
    auto *field = new NumberEdit;
    field->setObjectName(name);
    field->setFixedWidth(52);
    return field;
}

bool HoldsNumber(const NumberEdit *field, int most)
{
    // Empty or non-numeric text fails the conversion and is refused. Both limits are included:
    // with a maximum of 99, "0" and "99" pass and "100" doesn't.
    bool holds = false;
    const int number = field->text().toInt(&holds);
    return holds && number >= 0 && number <= most;
}

QLabel *Remark(const QString &text)
{
    auto *label = new QLabel(text);
    label->setProperty("role", "caption");
    return label;
}

QLabel *CaptionAbovePanel(const QString &text, QWidget *field)
{
    auto *caption = new WideCaption(text);
    caption->setBuddy(field);
    return caption;
}
