#pragma once

#include "dbrelay/service/remote_service.h"
#include "tests/support/join_chain.h"
#include "tests/support/test_database.h"

// A head office: a database of its own, and the service for branches on a free port.
class ServedDatabase {
public:
    explicit ServedDatabase(TestDatabase::Contents contents = TestDatabase::Demonstration)
        : database(contents), db(database.Connect())
    {
        Start();
    }

    void Start() // on the same port as before
    {
        service = std::make_unique<RemoteService>(ServiceSettings{.Port = port, .User = "branch", .Pass = "k7"},
                                                  database.settings);
        port = service->Port();
    }
    void Stop() { service.reset(); }

    // What a branch needs to reach it, directly or through another port.
    LinkSettings Link(int through = 0) const
    {
        return {.Qy = true,
                .IP = "127.0.0.1",
                .Port = QString::number(through ? through : port),
                .FdName = "东店",
                .FdID = "01",
                .User = "branch",
                .Pass = "k7"};
    }

    TestDatabase database;
    std::unique_ptr<Database> db;
    std::unique_ptr<RemoteService> service;
    int port = 0;
};
