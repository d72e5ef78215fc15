#pragma once

// Keys typed while a window opens reach that window. Until the screen gives it the keyboard they arrive at the window
// below, where they would be lost: of "0301" the kitchen would get dish "01".
void CatchEarlyKeys(); // from the first call on
