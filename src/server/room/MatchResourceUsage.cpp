#include "server/room/MatchResourceUsage.h"

#include "core/text/Format.h"

#include <sys/resource.h>

#include <algorithm>
#include <ctime>
#include <utility>

namespace server {

static double WorkSeconds() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    const auto seconds = [](const timeval& time) {
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_usec) * 1e-6;
    };
    return seconds(usage.ru_utime) + seconds(usage.ru_stime);
}

/// Returns the CPU time of this thread, which excludes time spent waiting for a CPU.
static double ThreadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

static long LargestMegabytes() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return usage.ru_maxrss / 1024;
}

void MatchResourceUsage::Begin(const net::Traffic& traffic) {
    _begin = Clock::now();
    _before = traffic;
    _workBefore = WorkSeconds();
    _stepsWork = ThreadSeconds();
    _messages = 0;
    _messagesInSecond = 0;
}

MatchResourceUsage::Step MatchResourceUsage::Measure(size_t people) {
    constexpr size_t StepsPerSecond = 60;
    _people = people;
    _peopleSteps += people;
    if (_steps.size() % StepsPerSecond == 0) {
        _maxMessages = std::max(_maxMessages, std::exchange(_messagesInSecond, 0));
    }
    return Step(*this);
}

void MatchResourceUsage::EndStep(Clock::time_point begin) {
    const double work = ThreadSeconds();
    _steps.push_back(static_cast<float>((work - std::exchange(_stepsWork, work)) * 1000));
    _longestStep = std::max(_longestStep, std::chrono::duration<float, std::milli>(Clock::now() - begin).count());
}

std::string MatchResourceUsage::ToText(const net::Traffic& traffic) const {
    const double seconds = std::max(std::chrono::duration<double>(Clock::now() - _begin).count(), 0.001);
    std::vector<float> steps = _steps;
    std::ranges::sort(steps);
    const auto step = [&](double share) {
        return steps.empty() ? 0 : steps[static_cast<size_t>(static_cast<double>(steps.size() - 1) * share)];
    };
    const double people = steps.empty() ? 0 : static_cast<double>(_peopleSteps) / static_cast<double>(steps.size());
    const double playerSeconds = std::max(people * seconds, 0.001);
    const auto kilobytes = [&](uint64_t now, uint64_t before) {
        return static_cast<double>(now - before) / 1000 / playerSeconds;
    };
    return core::Format(
        "{0:F0} s with {1:F1} people; {2} bytes per state; sent to each {3:F1} kB/s and {4:F0} messages/s besides "
        "states (at most {5:F0}), received from each {6:F1} kB/s; CPU time per step {7:F2} ms (99th percentile {8:F2}, "
        "longest {9:F2}, {10:F2} including waits); {11:F1} % of a core, {12} MB",
        seconds, people, _states == 0 ? 0 : _stateBytes / _states, kilobytes(traffic.sentBytes, _before.sentBytes),
        static_cast<double>(_messages) / playerSeconds, _maxMessages,
        kilobytes(traffic.receivedBytes, _before.receivedBytes), step(0.5), step(0.99), step(1), _longestStep,
        (WorkSeconds() - _workBefore) / seconds * 100, LargestMegabytes());
}

} // namespace server
