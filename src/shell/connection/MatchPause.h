#pragma once

#include "bots/AiController.h"
#include "core/mediation/Lifecycle.h"
#include "core/modes/GameModeEvents.h"
#include "core/time/HostClock.h"
#include "match/Timers.h"
#include "players/input/PlayerInput.h"

#include <bitset>

namespace shell {

enum class EMatchPause { Menu, Connection };

/// Lets the match stand still while anybody wants it to, and go on once nobody does. Online games wait for nobody:
/// there only the player's own input rests.
class MatchPause final : public core::Implements<core::IDisposable> {
public:
    MatchPause(const core::IGameplayTypeProvider& gameplay, bots::IAiController& bots, match::ITimer& timer,
               players::IPlayerInputHandler& input, core::HostClock& clock)
        : _gameplay(gameplay), _bots(bots), _timer(timer), _input(input), _clock(clock) {}

    void Set(EMatchPause who, bool isWanted);
    /// Never true in online games.
    bool IsPaused() const { return _isPaused; }
    /// Whether the player's own input rests.
    bool IsInputResting() const { return _wanted.any(); }

    void Dispose() override {
        _isOver = true;
        _clock.isResting = false;
    }

private:
    const core::IGameplayTypeProvider& _gameplay;
    bots::IAiController& _bots;
    match::ITimer& _timer;
    players::IPlayerInputHandler& _input;
    core::HostClock& _clock;
    std::bitset<2> _wanted; // by whom
    bool _isPaused = false;
    bool _wasTimerRunning = false; // when the match was paused
    bool _isOver = false;          // and its windows close
};

} // namespace shell
