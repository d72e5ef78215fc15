#pragma once

#include "core/connection.h"
#include "dbwarden/instance.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

// An empty suite folder with a free port, for a private engine of its own. Everything is gone afterwards.
class SuiteFolderTest : public testing::Test {
protected:
    SuiteFolderTest();
    ~SuiteFolderTest() override;

    void StartAndWait(Instance &instance);
    static bool WaitFor(std::function<bool()> holds);                   // while windows and timers go on
    std::unique_ptr<Database> ConnectAsOwner(const Instance &instance); // by the local socket

    int port_;

private:
    const QString before_ = ProgramFolder();
    QTemporaryDir folder_;
};
