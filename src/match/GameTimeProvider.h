#pragma once

#include "core/time/TimestampProvider.h"
#include "game/modes/GameModeEvents.h"

namespace match {

class IGameTimeProvider {
public:
    virtual ~IGameTimeProvider() = default;
    /// The time of the match in seconds.
    virtual float GameTime() const = 0;
};

/// The one clock of a match, which begins with it, however long that took to load: the same match reads the same times,
/// to the last bit, whenever it is played. It follows the host's frames and stands still in pauses.
class GameTimeProvider final
    : public core::Extends<core::TimestampProvider, IGameTimeProvider, game::IGameModeLoadedListener> {
public:
    explicit GameTimeProvider(core::HostClock& clock) : Extends(clock), _clock(clock) {}

    float GameTime() const override { return Time(); }
    void OnSceneLoaded(game::EGameMode) override {
        if (!std::exchange(_hasBegun, true)) { // who comes back to a server's match hears of it again
            _clock.BeginMatch();
            Restart();
        }
    }

private:
    core::HostClock& _clock;
    bool _hasBegun = false;
};

} // namespace match
