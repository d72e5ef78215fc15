#pragma once

#include "core/money.h"

// As cheques have it: 12.34 → "壹拾贰元叁角肆分".
QString AmountToChinese(Money amount);

// Says "总计" and the amount, one recording in MEDIA for each word. Nobody waits for it, and without a sound card nothing
// is heard. A new announcement ends the one before.
void SpeakAmount(Money amount);

// Plays NAME.wav of MEDIA in the same way, beside what is being said.
void PlayRecording(const QString &name);
