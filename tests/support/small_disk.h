#pragma once

#include <QtGlobal>

#include <csignal>
#include <sys/resource.h>

// Files can't grow beyond this size while it lives.
class SmallDisk {
public:
    explicit SmallDisk(qint64 size)
    {
        std::signal(SIGXFSZ, SIG_IGN); // a write then fails
        getrlimit(RLIMIT_FSIZE, &usual_);
        const rlimit small{rlim_t(size), usual_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~SmallDisk()
    {
        setrlimit(RLIMIT_FSIZE, &usual_);
        std::signal(SIGXFSZ, SIG_DFL);
    }

private:
    rlimit usual_;
};
