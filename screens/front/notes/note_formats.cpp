/*
 * Builds the row of font, size, colour and style controls and turns their state into text formats.
 * Using a control passes on a format that holds only its own aspect, while Value merges all of
 * them. The starting state comes from the settings file; the three lists write a new choice back
 * to it, the style buttons only read from it.
 */
#include "screens/front/notes/note_formats.h"

#include "ui/forms/commands.h"
#include "ui/forms/entry_fields.h"
#include "ui/forms/option_lists.h"
#include "ui/forms/small_button.h"

#include <QFontDatabase>

namespace {

const QString section = "fonts", usualFont = "宋体";
constexpr int usualSize = 9, largestSize = 20, widestList = 150;

ChoiceEdit *FontList(const QString &chosen)
{
    // The usual and the stored font go first and are offered even when this computer doesn't have
    // them. Of duplicates the first one stays.
    QStringList families = QStringList{usualFont, chosen} + QFontDatabase::families();
    families.removeDuplicates();
    return new ChoiceEdit(NamedOptions(families), chosen);
}

ChoiceEdit *SizeList(int chosen)
{
    QStringList sizes;
    for (int size = 1; size <= largestSize; ++size) sizes << QString::number(size);
    // A stored size outside the list moves to its nearest end: 0 becomes 1, and 48 becomes 20.
    return new ChoiceEdit(NamedOptions(sizes), QString::number(std::clamp(chosen, 1, largestSize)));
}

// "clRed", or "$00BBGGRR".
QColor ColourOf(const QString &stored)
{
    // Without its first two letters "clRed" is "Red", a name that Qt knows in upper or lower case.
    if (!stored.startsWith('$')) return QColor::fromString(stored.mid(2));
    // Red is in the lowest byte here, but QRgb has blue there, so the two are swapped: "$000080FF"
    // gives red 255, green 128, blue 0.
    const QRgb turned = stored.mid(1).toUInt(nullptr, 16);
    return QColor::fromRgb(qBlue(turned), qGreen(turned), qRed(turned));
}

ChoiceEdit *ColourList(const QString &chosen)
{
    std::vector<Option> options = {{"clBlack", "黑色"},  {"clRed", "红色"},      {"clMaroon", "栗色"},
                                   {"clGreen", "绿色"},  {"clOlive", "橄榄色"},  {"clBlue", "蓝色"},
                                   {"clNavy", "深蓝色"}, {"clTeal", "青色"},     {"clPurple", "紫色"},
                                   {"clGray", "灰色"},   {"clFuchsia", "紫红色"}};
    const bool isOffered = std::ranges::find(options, chosen, &Option::code) != options.end();
    // A valid colour that isn't in the list gets an entry of its own; one that can't be read falls
    // back to the first, black.
    if (!isOffered && ColourOf(chosen).isValid()) options.push_back({chosen, "自定义"});
    auto *list = new ChoiceEdit(options, ColourOf(chosen).isValid() ? chosen : options.front().code);
    for (int i = 0; i < list->count(); ++i) list->setItemData(i, ColourOf(options[size_t(i)].code), Qt::DecorationRole);
    return list;
}

} // namespace

// The layout has to exist before the first AddList, which puts its controls into it. The order of
// the calls is the order on the screen.
NoteFormats::NoteFormats(std::function<void(const QTextCharFormat &)> apply) : apply_(std::move(apply))
{
    (new QHBoxLayout(this))->setContentsMargins(0, 0, 0, 0);
    font_ = AddList(Aspect::Font, FontList(file_.Text(section, "mc", usualFont)), "字体：", "设置字体", "mc");
    size_ = AddList(Aspect::Size, SizeList(file_.Number(section, "size", usualSize)), "大小：", "设置字体大小", "size");
    colour_ = AddList(Aspect::Colour, ColourList(file_.Text(section, "color", "clBlack")), "颜色：", "文字颜色",
                      "color");
    bold_ = AddStyle(Aspect::Bold, "bold", "粗体", "bold");
    italic_ = AddStyle(Aspect::Italic, "italic", "斜体", "italic");
    underline_ = AddStyle(Aspect::Underline, "underline", "下划线", "under");
}

ChoiceEdit *NoteFormats::AddList(Aspect aspect, ChoiceEdit *list, const QString &caption, const QString &hint,
                                 const char *key)
{
    auto *label = new QLabel(caption);
    label->setBuddy(list);
    list->setToolTip(hint);
    list->setMaximumWidth(widestList);
    layout()->addWidget(label);
    layout()->addWidget(list);
    // This signal comes only from the user's choice, so setting up the list writes nothing. The
    // format is applied first: the text changes even if the file can't be written.
    connect(list, &QComboBox::activated, this, [=, this] {
        apply_(FormatOf(aspect));
        ShowErrorsOf([&] { file_.WriteText(section, key, list->Value()); });
    });
    return list;
}

QToolButton *NoteFormats::AddStyle(Aspect aspect, const QString &icon, const QString &hint, const char *key)
{
    auto *button = SmallButton(key, icon, hint, [=, this] { apply_(FormatOf(aspect)); });
    button->setCheckable(true);
    button->setChecked(file_.Flag(section, key));
    layout()->addWidget(button);
    return button;
}

QTextCharFormat NoteFormats::FormatOf(Aspect aspect) const
{
    QTextCharFormat format;
    switch (aspect) {
    case Aspect::Font: format.setFontFamilies({font_->Value()}); break;
    case Aspect::Size: format.setFontPointSize(size_->Value().toInt()); break;
    case Aspect::Colour: format.setForeground(ColourOf(colour_->Value())); break;
    // The off state is set too, not left out; otherwise merging the format into bold text couldn't
    // make it normal again.
    case Aspect::Bold: format.setFontWeight(bold_->isChecked() ? QFont::Bold : QFont::Normal); break;
    case Aspect::Italic: format.setFontItalic(italic_->isChecked()); break;
    case Aspect::Underline: format.setFontUnderline(underline_->isChecked()); break;
    }
    return format;
}

QTextCharFormat NoteFormats::Value() const
{
    QTextCharFormat format;
    for (int aspect = 0; aspect <= int(Aspect::Underline); ++aspect) format.merge(FormatOf(Aspect(aspect)));
    return format;
}
