#pragma once

// Ports of this computer that nobody reaches from outside.

int FreePort();             // nobody listens on it
int Listener(int port = 0); // a socket that listens there, or on any free one; -1 when the port is taken
int PortOf(int listener);
