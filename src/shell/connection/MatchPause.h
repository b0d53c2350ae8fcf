#pragma once

#include "bots/AiController.h"
#include "core/mediation/Lifecycle.h"
#include "core/time/HostClock.h"
#include "game/modes/GameModeEvents.h"
#include "match/GameplaySignals.h"
#include "match/Timers.h"
#include "players/input/PlayerInput.h"

#include <bitset>

namespace shell {

enum class EMatchPause { Menu, Connection, RecordingEnd };

/// Pauses the match while the menu, a lost connection or the end of a recording requires it. Online matches continue,
/// and only the local player's input is paused. Other matches also continue before they have started, because players
/// must still spawn while the menu is open, and after they have ended, because bodies would otherwise freeze in mid-air
/// behind the results screen.
class MatchPause final
    : public core::Implements<match::IGameStartListener, match::IGameOverListener, core::IDisposable> {
public:
    MatchPause(const game::IGameplayTypeProvider& gameplay, bots::IAiController& bots, match::ITimer& timer,
               players::IPlayerInputHandler& input, core::HostClock& clock)
        : _gameplay(gameplay), _bots(bots), _timer(timer), _input(input), _clock(clock) {}

    void Set(EMatchPause cause, bool isRequested);
    /// Whether a pause is requested; always false in online matches. Before the match starts and after it ends, time
    /// runs even if this is true.
    bool IsPaused() const { return IsInputPaused() && _gameplay.GameplayType() != game::EGameplayType::Network; }
    bool IsRequestedBy(EMatchPause cause) const { return _requests[static_cast<size_t>(cause)]; }
    /// Whether the local player's input is paused.
    bool IsInputPaused() const { return _requests.any(); }

    void OnGameStart(const match::GameStartSignal&) override;
    void OnGameOver(const match::GameOverSignal&) override;
    void Dispose() override { ResumeAll(); }

private:
    void Refresh();
    /// Lets time run until the next match starts, even if a pause is requested. The HUD requests one when it closes or
    /// when another window covers it, e.g. the results.
    void ResumeAll();

    const game::IGameplayTypeProvider& _gameplay;
    bots::IAiController& _bots;
    match::ITimer& _timer;
    players::IPlayerInputHandler& _input;
    core::HostClock& _clock;
    std::bitset<3> _requests;     // indexed by EMatchPause
    bool _isMatchRunning = false; // from the start of the match to its end
};

} // namespace shell
