#pragma once

class tdm;

// Puts into the login state who prints tickets, and how dishes are spread over them.
void ReadTicketModes(tdm &dm);
