#pragma once

class QString;
class QWidget;

// Before the application is made: where the guests' screen shows a web page, the browser needs that.
void PrepareWebPage();

// A view of this file. It is empty when the file or the browser is missing; the debug log says which.
QWidget *MakeWebPage(const QString &file);
