#pragma once

#include "core/connection.h"

// Starts MSDE/dbwarden unless it runs, and waits until the database engine of this suite's folder answers.
// Gives the way in for its owner: as sa through the local socket, without a password.
ConnectionSettings StartPrivateInstance();
