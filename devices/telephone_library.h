#pragma once

// The functions of the loadable library Telephone, which listens to the telephone lines. None of them waits.
extern "C" {
int SW_Init();
int SW_SetType(int type);
int SW_GetCount();                         // of lines; they are numbered from 0
int SW_ReceiveCID(int line, char *number); // tells each call once; a withheld number is an empty text
}

namespace Telephone {
constexpr int ReadableText = 1; // the type of caller ID that we ask for
constexpr int LongestNumber = 16;
constexpr int SkipOtherLines = -1, NoCall = 0, NewCall = 1; // any other answer is a new call as well
constexpr char ModemsVariable[] = "TELEPHONE_MODEMS"; // where SW_Init finds the paths of the modems, joined by ";"
} // namespace Telephone
