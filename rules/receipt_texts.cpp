/*
 * Keeps the title and footers of receipts in the printer's settings. Reading puts hints for the
 * operator where nothing is stored; for printing, a text that still equals its hint is blanked.
 */
#include "rules/receipt_texts.h"

namespace {

const QString section = "one", titleKey = "billtitle";

// Keys count from 1: index 0 gives "billfooter1".
QString FooterKey(size_t footer) { return "billfooter" + QString::number(footer + 1); }

const ReceiptTexts hints{"  ##通常填写酒店名称##  ",
                         {"通常填写预订电话：123456", "通常填写欢迎辞！", "通常填写广告词"}};

} // namespace

ReceiptTexts ReceiptTexts::OfDemonstration()
{
    return {"柳岸小馆", {"营业时间：10:30-22:00", "谢谢光临，欢迎再来！", ""}};
}

// No hint is passed as a default here, or a missing title would look stored.
bool ReceiptTexts::AreStored(const Settings &printer) { return !printer.Text(section, titleKey).isEmpty(); }

ReceiptTexts ReceiptTexts::Read(const Settings &printer)
{
    ReceiptTexts texts{printer.Text(section, titleKey, hints.title), {}};
    for (size_t i = 0; i < texts.footers.size(); ++i)
        texts.footers[i] = printer.Text(section, FooterKey(i), hints.footers[i]);
    return texts;
}

ReceiptTexts ReceiptTexts::ToPrint(const Settings &printer)
{
    ReceiptTexts texts = Read(printer);
    // The title's hint has blanks around it, so both sides are trimmed; the footers' hints have
    // none.
    if (texts.title.trimmed() == hints.title.trimmed()) texts.title.clear();
    for (size_t i = 0; i < texts.footers.size(); ++i)
        if (texts.footers[i].trimmed() == hints.footers[i]) texts.footers[i].clear();
    return texts;
}

void ReceiptTexts::Remove(Settings &printer)
{
    printer.Remove(section, titleKey);
    // There is no object here, so the number of footers comes from the type.
    for (size_t i = 0; i < std::tuple_size_v<decltype(footers)>; ++i) printer.Remove(section, FooterKey(i));
}

void ReceiptTexts::Write(Settings &printer) const
{
    printer.WriteText(section, titleKey, title);
    for (size_t i = 0; i < footers.size(); ++i) printer.WriteText(section, FooterKey(i), footers[i]);
}
