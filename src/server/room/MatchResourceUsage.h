#pragma once

#include "net/transport/Transport.h"

#include <algorithm>
#include <chrono>
#include <string>
#include <vector>

namespace server {

/// What a match takes of its machine and of the lines to its people.
class MatchResourceUsage final {
    using Clock = std::chrono::steady_clock;

public:
    void Begin(const net::Traffic& traffic);

    /// Measures a step, up to the end of the returned value.
    class Step final {
    public:
        explicit Step(MatchResourceUsage& usage) : _usage(usage) {}
        Step(const Step&) = delete;
        ~Step() { _usage.EndStep(_begin); }

    private:
        MatchResourceUsage& _usage;
        Clock::time_point _begin = Clock::now();
    };
    /// Begins to measure a step for the people who are there.
    Step Measure(size_t people);
    void OnState(size_t bytes) { _stateBytes += bytes, ++_states; }
    /// Counts a message to somebody, beside the states.
    void OnMessage() { ++_messages, _messagesInSecond += 1.0f / static_cast<float>(std::max<size_t>(_people, 1)); }

    /// The costs of the time since the beginning, as a line.
    std::string ToText(const net::Traffic& traffic) const;

private:
    void EndStep(Clock::time_point begin);

    Clock::time_point _begin;
    net::Traffic _before;
    double _workBefore = 0;    // seconds of all processors
    double _stepsWork = 0;     // seconds of this thread, up to the last step
    size_t _people = 0;        // now
    size_t _peopleSteps = 0;   // a step counts once for each person
    std::vector<float> _steps; // milliseconds of work, with what was heard before
    float _longestStep = 0;    // milliseconds of the wall's clock, in which others may have had the processor
    size_t _states = 0;
    size_t _stateBytes = 0;
    size_t _messages = 0;
    float _messagesInSecond = 0; // to each
    float _mostMessages = 0;
};

} // namespace server
