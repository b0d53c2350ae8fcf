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

/// Lets the match stand still while anybody wants it to, and go on once nobody does. Online games wait for nobody:
/// there only the player's own input rests. So it is in a match that is over, or the dead would hang above the result,
/// and before everybody is there, or there would be nobody to see behind the menu.
class MatchPause final
    : public core::Implements<match::IGameStartListener, match::IGameOverListener, core::IDisposable> {
public:
    MatchPause(const game::IGameplayTypeProvider& gameplay, bots::IAiController& bots, match::ITimer& timer,
               players::IPlayerInputHandler& input, core::HostClock& clock)
        : _gameplay(gameplay), _bots(bots), _timer(timer), _input(input), _clock(clock) {}

    void Set(EMatchPause who, bool isWanted);
    /// Whether the whole match stands still, which is never so in online games.
    bool IsPaused() const { return IsInputPaused() && _gameplay.GameplayType() != game::EGameplayType::Network; }
    bool IsWantedBy(EMatchPause who) const { return _wanted[static_cast<size_t>(who)]; }
    /// Whether the player's own input rests.
    bool IsInputPaused() const { return _wanted.any(); }

    void OnGameStart(const match::GameStartSignal&) override;
    void OnGameOver(const match::GameOverSignal&) override;
    void Dispose() override { ResumeAll(); }

private:
    void Refresh();
    /// Lets time pass from now on, whatever is wanted: also the windows of a match close one by one.
    void ResumeAll();

    const game::IGameplayTypeProvider& _gameplay;
    bots::IAiController& _bots;
    match::ITimer& _timer;
    players::IPlayerInputHandler& _input;
    core::HostClock& _clock;
    std::bitset<3> _wanted; // by whom
    bool _isPlayed = false; // from its start to its end
};

} // namespace shell
