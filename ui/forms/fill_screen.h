#pragma once

class QWidget;
class tdm;

// The big screens open like the main window: over the whole screen, or in a window as large as possible.
void FillScreen(QWidget &window, const tdm &dm);
