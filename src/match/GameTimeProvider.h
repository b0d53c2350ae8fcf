#pragma once

#include "core/time/TimestampProvider.h"
#include "game/modes/GameModeEvents.h"

namespace match {

class IGameTimeProvider {
public:
    virtual ~IGameTimeProvider() = default;
    /// Returns the match time in seconds.
    virtual float GameTime() const = 0;
};

/// The clock of a match. It starts with the match, however long loading takes, so that the times are exactly the same
/// when the match is replayed. It follows the host's frames and stops during pauses.
class GameTimeProvider final
    : public core::Extends<core::TimestampProvider, IGameTimeProvider, game::IGameModeLoadedListener> {
public:
    explicit GameTimeProvider(core::HostClock& clock) : Extends(clock), _clock(clock) {}

    float GameTime() const override { return Time(); }
    void OnSceneLoaded(game::EGameMode) override {
        if (!std::exchange(_hasBegun, true)) { // called again when a player returns to a match on a server
            _clock.BeginMatch();
            Restart();
        }
    }

private:
    core::HostClock& _clock;
    bool _hasBegun = false;
};

} // namespace match
