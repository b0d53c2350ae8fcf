#pragma once

#include "net/transport/Transport.h"

#include <algorithm>
#include <chrono>
#include <string>
#include <vector>

namespace server {

/// Measures a match's CPU time, memory and network traffic.
class MatchResourceUsage final {
    using Clock = std::chrono::steady_clock;

public:
    void Begin(const net::Traffic& traffic);

    /// Measures one step, until the object is destroyed.
    class Step final {
    public:
        explicit Step(MatchResourceUsage& usage) : _usage(usage) {}
        Step(const Step&) = delete;
        ~Step() { _usage.EndStep(_begin); }

    private:
        MatchResourceUsage& _usage;
        Clock::time_point _begin = Clock::now();
    };
    /// Starts measuring a step with this many connected players.
    Step Measure(size_t people);
    void OnState(size_t bytes) { _stateBytes += bytes, ++_states; }
    /// Counts a message to one client, other than a state update.
    void OnMessage() { ++_messages, _messagesInSecond += 1.0f / static_cast<float>(std::max<size_t>(_people, 1)); }

    /// Describes the resources used since Begin, in one line.
    std::string ToText(const net::Traffic& traffic) const;

private:
    void EndStep(Clock::time_point begin);

    Clock::time_point _begin;
    net::Traffic _before;
    double _workBefore = 0;    // CPU seconds the process had used when Begin was called
    double _stepsWork = 0;     // CPU seconds of this thread, up to the last step
    size_t _people = 0;        // players connected in the current step
    size_t _peopleSteps = 0;   // sum of connected players over all steps
    std::vector<float> _steps; // CPU milliseconds per step, including the messages handled since the previous one
    float _longestStep = 0;    // wall-clock milliseconds, including time spent waiting for a CPU
    size_t _states = 0;
    size_t _stateBytes = 0;
    size_t _messages = 0;
    float _messagesInSecond = 0; // per player, in the current second
    float _maxMessages = 0;
};

} // namespace server
