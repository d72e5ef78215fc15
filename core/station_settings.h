#pragma once

#include "core/setting.h"

// What a station's settings forms store and its programs go by.

// How it prints what guests get.
enum class ReceiptWay { None, Text, Template };

enum class WindowFrame { FullScreen = 0, Maximised = 2 };

// printer.ini; the routes of kitchen tickets are read by TicketRoute.
namespace PrinterIni {

// bills and slips
constexpr Setting<ReceiptWay> receiptWay{"one", "printtype"};
inline const Setting<QString> receiptPrinter{"one", "printer"};
constexpr Setting<int> receiptPrinterBrand{"one", "printertype"};
inline const Setting<QString> receiptStyle{"one", "billstyle", "58mm小票样式"};
inline const Setting<QString> logo{"one", "imagepath"};
constexpr Setting<int> titleSize{"one", "titlefontstyle"};
constexpr Setting<int> detailKind{"one", "printdetailtype"};
constexpr Setting<bool> listsReturns{"one", "foodback"};
constexpr Setting<bool> listsByTable{"one", "autoadd"};
constexpr Setting<int> emptyLines{"one", "blanknum", 1};
constexpr Setting<int> billCopies{"one", "billnum", 1};
constexpr Setting<bool> billOpensDrawer{"one", "moneybox"};
constexpr Setting<bool> cutsPaper{"one", "cutpaper"};

// devices
constexpr Setting<bool> hasCardReader{"four", "usereader"};
constexpr Setting<int> cardKind{"four", "readertype"};
constexpr Setting<int> cardReaderPort{"four", "readerport"};
inline const Setting<QString> cardReaderSpeed{"four", "readerbit", "9600"};
inline const Setting<QString> cardKey{"four", "readerpsw"}; // protected
constexpr Setting<bool> hasPoleDisplay{"four", "useviewer"};
constexpr Setting<int> poleDisplayPort{"four", "viewerport"}; // 0 is COM1
constexpr Setting<bool> hasCallerId{"four", "usephoneviewer"};
constexpr Setting<bool> drawerOpensByCommand{"four", "usemoneyboxcommand", true};
constexpr Setting<bool> drawerOpensByDriver{"four", "usemoneyboxdriver"};
inline const Setting<QString> drawerCommand{"four", "moneyboxcommand", "默认指令"};
inline const Setting<QString> drawerDriver{"four", "moneyboxdriver"};

// the tiles of the table map
constexpr Setting<bool> hidesTableCode{"five", "viewdeskno"};
constexpr Setting<bool> hidesTableName{"five", "viewdeskname"};
constexpr Setting<bool> hidesSeats{"five", "viewseatnum"};
constexpr Setting<bool> hidesGuests{"five", "viewmannum"};
constexpr Setting<bool> hidesAmount{"five", "viewmoney"};

// the habits of the house
constexpr Setting<bool> roundsToYuan{"five", "autoround"};
constexpr Setting<bool> cutsDue{"five", "moneyround"};
constexpr Setting<int> cutDigit{"five", "moneyroundtype"}; // 0 drops the ones, 1 the tens too
constexpr Setting<bool> leavesTableDirty{"five", "viewdirtydesk"};
constexpr Setting<bool> settlesWithoutLeaving{"five", "paymenttype"}; // only kept; nothing depends on it
constexpr Setting<bool> speaksAmount{"five", "TTS"};
constexpr Setting<bool> findsMembersOnlyByCard{"five", "usekeyboard"};
constexpr Setting<bool> waiterIsRequired{"five", "inputwaiter"};
constexpr Setting<bool> returnReasonIsOptional{"five", "inputwhy"};
constexpr Setting<bool> waiverReasonIsOptional{"five", "inputfreebillwhy"};
constexpr Setting<bool> printsHurryTickets{"five", "printhurrybill"};

} // namespace PrinterIni

namespace SystemIni {

constexpr Setting<WindowFrame> frame{"viewstyle", "MainBorder"};
constexpr Setting<bool> showsBillPane{"viewstyle", "Showright", true};
constexpr Setting<bool> showsTopBar{"viewstyle", "ShowTop", true};
inline const Setting<QString> operatingPoint{"shopsite", "shopsiteid"}; // the code of the one last worked at
constexpr Setting<bool> showsDishCategories{"pos", "viewfoodtype", true};
constexpr Setting<bool> ordersAfterOpening{"opentable", "addfood_one"};

// how the maker is reached
inline const Setting<QString> phone{"product", "phone"};
inline const Setting<QString> email{"product", "email"};
inline const Setting<QString> website{"product", "website"};

} // namespace SystemIni
