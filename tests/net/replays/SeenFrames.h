#pragma once

#include "core/mediation/Updatables.h"
#include "core/time/HostClock.h"
#include "match/states/GameplayStates.h"
#include "net/replays/SeenMatch.h"

#include <gtest/gtest.h>

namespace net {

/// Stores the frames of a match, and then compares them with the frames of its replay.
class SeenFrames {
public:
    void BeginMatch() { *this = {}; }
    void BeginReplay() { _isReplay = true; }
    void Add(SeenMatch frame) {
        if (!_isReplay) {
            _frames.push_back(std::move(frame));
        } else if (!IsDone()) {
            _hasDiffered = !(frame == _frames[_same]);
            EXPECT_EQ(frame, _frames[_same]) << "frame " << _same;
            _same += !_hasDiffered;
        }
    }

    /// Whether the comparison is over, because all frames were equal or one differed.
    bool IsDone() const { return _hasDiffered || _same == _frames.size(); }
    size_t Same() const { return _same; }
    const std::vector<SeenMatch>& Frames() const { return _frames; }

private:
    std::vector<SeenMatch> _frames;
    size_t _same = 0;
    bool _isReplay = false;
    bool _hasDiffered = false;
};

/// Captures each frame of a match until its end, except frames in which no game time passes.
class Witness final : public core::Implements<core::ILateUpdatable> {
public:
    Witness(core::Container& match, const core::HostClock& clock) : _match(match), _clock(clock) {}

    void LateUpdate(float) override {
        if (_clock.DeltaTime() > 0 && !_isOver) {
            _isOver = _match.Get<match::MatchStatus>().State == match::EGameplayState::GameOver;
            frames->Add(SeenMatch(_match));
        }
    }

    SeenFrames* frames = nullptr;

private:
    core::Container& _match;
    const core::HostClock& _clock;
    bool _isOver = false;
};

/// Returns an install function that captures the frames of each match in a game.
inline auto Watch(SeenFrames& frames) {
    return [&frames](core::Container& match) {
        match.Bind<Witness>().OnConstructed([&frames](Witness& witness) { witness.frames = &frames; });
    };
}

} // namespace net
