#pragma once

#include <sys/resource.h>

#include <csignal>

// While this lives, no file of the process grows beyond a size.
class FullDisk {
public:
    explicit FullDisk(rlim_t largestFile) : formerHandler_(std::signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &former_);
        const rlimit limit{largestFile, former_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }

    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &former_);
        std::signal(SIGXFSZ, formerHandler_);
    }

private:
    void (*formerHandler_)(int);
    rlimit former_{};
};
