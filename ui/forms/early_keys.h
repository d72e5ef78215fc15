#pragma once

// Who knows the way types on while a window is still opening. Until the screen hands that window the keyboard, its keys
// arrive at the window below, where they would be lost: of "0301" the kitchen would get dish "01". They are handed on.
void CatchEarlyKeys(); // from the first call on
