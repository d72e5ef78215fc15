#pragma once

// Whether this program starts when the user logs in.
void SetAutoStart(bool on);
