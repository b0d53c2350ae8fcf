/*
 * Passes the entity id from each death signal straight to the respawner, with no condition or
 * state of its own.
 */
#pragma once

#include "players/respawn/Respawn.h"
#include "players/signals/PlayerListeners.h"

namespace match {

/// Starts a respawn after every death.
class DeathmatchPlayerRespawner final : public core::Implements<players::IPlayerDeadListener> {
public:
    explicit DeathmatchPlayerRespawner(players::IPlayerRespawner& respawner) : _respawner(respawner) {}

    void OnPlayerDead(const players::PlayerDeadSignal& signal) override {
        _respawner.StartRespawn(signal.Player.EntityId);
    }

private:
    // Not owned, so it must outlive this listener.
    players::IPlayerRespawner& _respawner;
};

} // namespace match
