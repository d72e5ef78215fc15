#pragma once

// Other programs that the front desks start. Nobody waits for them; one that is missing is named in a message.
void StartBarCounterProgram();
void StartReservationProgram();
void StartStockProgram();
void StartMemberProgram();

void RunCalculator();
void RunEditor();
