/*
 * Looks up four functions in a telephone library at run time and uses them to ask, line by line,
 * who is calling. Library() fills the table of functions, the constructor passes on the modems and
 * starts the library, and after that Poll() may be repeated.
 */
#include "devices/caller_id_box.h"

#include "core/error.h"
#include "core/settings.h"
#include "devices/device_setting.h"

#include <QLibrary>

namespace {

template <class Function> void Resolve(QLibrary &library, const char *name, Function &function)
{
    function = reinterpret_cast<Function>(library.resolve(name));
    if (!function) throw Error("本机没有安装来电显示组件[Telephone]");
}

QString Printable(const char *bytes)
{
    QString text = QString::fromLatin1(bytes, qstrnlen(bytes, Telephone::LongestNumber));
    // Only characters from space to '~' stay, so bytes with none of them give an empty text.
    return text.removeIf([](QChar character) { return character < ' ' || character > '~'; }).trimmed();
}

} // namespace

CallerIdBox::Functions CallerIdBox::Library()
{
    QLibrary library(ProgramFolder() + "/Telephone.so"); // it stays loaded
    Functions functions;
    Resolve(library, "SW_Init", functions.init);
    Resolve(library, "SW_SetType", functions.setType);
    Resolve(library, "SW_GetCount", functions.getCount);
    Resolve(library, "SW_ReceiveCID", functions.receive);
    return functions;
}

CallerIdBox::CallerIdBox(const Functions &functions) : functions_(functions)
{
    // Set before init(), so that the modems already stand in the environment when the library
    // starts.
    qputenv(Telephone::ModemsVariable, DeviceSetting("Telephone").toLocal8Bit());
    functions_.init();
    functions_.setType(Telephone::ReadableText);
}

QStringList CallerIdBox::Poll() const
{
    QStringList numbers;
    const int lines = Lines();
    for (int line = 0; line < lines; ++line) {
        // The spare zero ends the text even when all LongestNumber bytes are filled.
        char number[Telephone::LongestNumber + 1] = {};
        const int answer = functions_.receive(line, number);
        if (answer == Telephone::SkipOtherLines) break;
        if (answer != Telephone::NoCall) numbers << Printable(number);
    }
    return numbers;
}
