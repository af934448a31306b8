#pragma once

// How the measured programs count and report, so that ours and the one in Qt Quick do it alike.

#include <QFile>
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

constexpr int scrolledFrames = 300;
constexpr double pointsPerFrame = 13;

inline double millisecondsOn(clockid_t clock) {
    timespec now;
    clock_gettime(clock, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// Milliseconds since it was made. Processor times hardly depend on what else the machine does; real time does.
class Stopwatch {
public:
    double real() const { return millisecondsOn(CLOCK_MONOTONIC) - real_; }
    double thisThread() const { return millisecondsOn(CLOCK_THREAD_CPUTIME_ID) - thisThread_; }
    double allThreads() const { return millisecondsOn(CLOCK_PROCESS_CPUTIME_ID) - allThreads_; }

private:
    double real_ = millisecondsOn(CLOCK_MONOTONIC);
    double thisThread_ = millisecondsOn(CLOCK_THREAD_CPUTIME_ID);
    double allThreads_ = millisecondsOn(CLOCK_PROCESS_CPUTIME_ID);
};

// One line for the program that collects the figures.
inline void report(const char* name, double value) {
    std::printf("%s %f\n", name, value);
}

// One line of the process's status, such as "VmRSS".
inline double megabytes(const char* kind) {
    QFile status("/proc/self/status");
    if (!status.open(QIODevice::ReadOnly)) return 0;
    for (const QByteArray& line : status.readAll().split('\n'))
        if (line.startsWith(kind)) return line.simplified().split(' ').value(1).toDouble() / 1024;
    return 0;
}

// All resident megabytes, and those of them that are no library or other file.
inline void reportMemory() {
    report("memory", megabytes("VmRSS"));
    report("ownMemory", megabytes("RssAnon"));
}

// `showNextFrame` scrolls one step and paints.
template <class Step>
void reportScrolling(Step showNextFrame) {
    std::vector<double> frames;
    const Stopwatch all;
    for (int frame = 0; frame < scrolledFrames; ++frame) {
        const Stopwatch one;
        showNextFrame();
        frames.push_back(one.thisThread());
    }
    report("frame", all.thisThread() / scrolledFrames);
    report("frameWithWorkers", all.allThreads() / scrolledFrames);
    std::ranges::sort(frames);
    report("medianFrame", frames[scrolledFrames / 2]);
    report("worstFrame", frames.back());
}
