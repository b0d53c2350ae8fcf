/*
 * Adds up query times by name in windows of at least one second; a query that finds the window
 * over starts the next one.
 */
#include "physics/queries/PhysApiProfilingDecorator.h"

#include <algorithm>
#include <utility>

namespace physics {

void PhysApiProfilingDecorator::AddSample(const char* name, Clock::time_point start) const {
    const Clock::time_point now = Clock::now();
    if (now - _second >= std::chrono::seconds(1)) {
        _second = now;
        _lastSecond = std::exchange(_samples, {});
    }
    // Compares the pointers, not the text.
    const auto known = std::ranges::find(_samples, name, &Sample::name);
    Sample& sample = known == _samples.end() ? _samples.emplace_back(Sample{name}) : *known;
    ++sample.count;
    sample.milliseconds += std::chrono::duration<float, std::milli>(now - start).count();
}

} // namespace physics
