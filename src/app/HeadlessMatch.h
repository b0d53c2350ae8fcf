#pragma once

#include "core/container/Container.h"
#include "core/time/HostClock.h"
#include "match/SampleMatch.h"

#include <optional>

namespace app {

/// A match of ten bots without a window.
class HeadlessMatch {
public:
    static constexpr int FramesPerSecond = 60;

    HeadlessMatch(core::EGameMode mode, int32_t seed);

    void Frame();
    bool IsOver();

    core::HostClock& Clock() { return _project.Get<core::HostClock>(); }
    match::SampleMatch& Match() { return *_match; }
    core::Container& Container() { return _match->Container(); }

private:
    core::Container _project;
    std::optional<match::SampleMatch> _match;
};

} // namespace app
