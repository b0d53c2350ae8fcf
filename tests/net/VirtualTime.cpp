#include "net/VirtualTime.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <condition_variable>
#include <cstdint>
#include <ctime>
#include <list>
#include <mutex>
#include <poll.h>
#include <pthread.h>
#include <sys/syscall.h>
#include <sys/time.h>
#include <unistd.h>

namespace {

// All times are in nanoseconds.
constexpr int64_t Second = 1'000'000'000;
constexpr int64_t Millisecond = 1'000'000;

std::atomic<bool> isActive = false;
std::atomic<int64_t> virtualNow = 0;
std::atomic<int64_t> lead = 0; // by which the program's clocks are ahead of the system's while time isn't virtual
pthread_t owner;

/// A thread that waits with `poll`.
struct OtherThread {
    OtherThread();
    ~OtherThread();

    bool IsDue() const { return virtualNow >= end || syscall(SYS_poll, sockets, count, 0) != 0; }

    // The arguments of the current call
    pollfd* sockets = nullptr;
    nfds_t count = 0;
    int64_t end = 0;
    bool isWaiting = false;
    std::condition_variable wake;
};

std::mutex mutex; // guards the following, and all threads in the list
std::list<OtherThread*> others;
std::condition_variable changed;

OtherThread::OtherThread() {
    others.push_back(this);
}

OtherThread::~OtherThread() {
    const std::lock_guard lock(mutex);
    others.remove(this);
    changed.notify_all();
}

int64_t SystemNow(clockid_t clock) {
    timespec time{};
    syscall(SYS_clock_gettime, clock, &time);
    return time.tv_sec * Second + time.tv_nsec;
}

int64_t Now(clockid_t clock) {
    static const int64_t epoch = SystemNow(CLOCK_REALTIME) - SystemNow(CLOCK_MONOTONIC);
    const int64_t monotonic = isActive ? virtualNow.load() : SystemNow(CLOCK_MONOTONIC) + lead;
    return clock == CLOCK_REALTIME ? monotonic + epoch : monotonic;
}

/// Wakes the first thread that has something to do, and waits until it is done. Returns false if there is none.
bool RunNext(std::unique_lock<std::mutex>& lock) {
    const auto areAllWaiting = [] { return std::ranges::all_of(others, &OtherThread::isWaiting); };
    changed.wait(lock, areAllWaiting);
    const auto next = std::ranges::find_if(others, &OtherThread::IsDue);
    if (next == others.end()) {
        return false;
    }
    (*next)->isWaiting = false;
    (*next)->wake.notify_one();
    changed.wait(lock, areAllWaiting);
    return true;
}

void Pass(int64_t duration) {
    std::unique_lock lock(mutex);
    for (; duration > 0; duration -= Millisecond) {
        virtualNow += std::min(duration, Millisecond);
        while (RunNext(lock)) {
        }
    }
}

bool IsOwner() {
    return isActive && pthread_equal(pthread_self(), owner);
}

} // namespace

VirtualTime::VirtualTime() {
    owner = pthread_self();
    virtualNow = Now(CLOCK_MONOTONIC);
    isActive = true;
}

VirtualTime::~VirtualTime() {
    const std::lock_guard lock(mutex);
    lead = virtualNow - SystemNow(CLOCK_MONOTONIC);
    isActive = false;
    for (OtherThread* thread : others) {
        thread->isWaiting = false;
        thread->wake.notify_one();
    }
}

// Replacements for functions of the C library. This program and its libraries call them instead.
extern "C" {

int clock_gettime(clockid_t clock, timespec* time) noexcept {
    if (clock != CLOCK_MONOTONIC && clock != CLOCK_REALTIME) {
        return static_cast<int>(syscall(SYS_clock_gettime, clock, time));
    }
    const int64_t now = Now(clock);
    *time = {.tv_sec = now / Second, .tv_nsec = now % Second};
    return 0;
}

int gettimeofday(timeval* time, void*) noexcept {
    const int64_t now = Now(CLOCK_REALTIME);
    *time = {.tv_sec = now / Second, .tv_usec = now % Second / 1000};
    return 0;
}

int nanosleep(const timespec* duration, timespec* rest) {
    if (!IsOwner()) {
        return static_cast<int>(syscall(SYS_nanosleep, duration, rest));
    }
    Pass(duration->tv_sec * Second + duration->tv_nsec);
    return 0;
}

int pthread_join(pthread_t thread, void** result) {
    if (!IsOwner()) {
        return pthread_clockjoin_np(thread, result, CLOCK_MONOTONIC, nullptr);
    }
    int error = 0;
    while ((error = pthread_tryjoin_np(thread, result)) == EBUSY) {
        const timespec pause{.tv_nsec = Millisecond / 20}; // in real time, for threads that work
        syscall(SYS_nanosleep, &pause, nullptr);
        Pass(Millisecond);
    }
    return error;
}

int poll(pollfd* sockets, nfds_t count, int timeout) {
    if (!IsOwner()) {
        std::unique_lock lock(mutex);
        if (isActive) {
            static thread_local OtherThread self;
            self.sockets = sockets;
            self.count = count;
            self.end = timeout < 0 ? INT64_MAX : virtualNow + timeout * Millisecond;
            self.isWaiting = true;
            changed.notify_all();
            self.wake.wait(lock, [] { return !self.isWaiting; });
            timeout = 0;
        }
    }
    return static_cast<int>(syscall(SYS_poll, sockets, count, timeout));
}

} // extern "C"
