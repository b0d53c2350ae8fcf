/*
 * Derives from the match's type and replication, the network settings and the player's type what
 * runs on this device. A match that isn't replicated is controlled here entirely; in a replicated
 * network game, that is limited to the local player.
 */
#pragma once

#include "game/online/NetworkHelper.h"
#include "players/registry/PlayerInfo.h"

namespace match {

/// Decides what this device controls in a match, based on its MatchInfo.
class NetworkHelper final : public core::Implements<game::INetworkHelper> {
public:
    NetworkHelper(const players::MatchInfo& match, const game::NetworkSettings& settings,
                  const core::EntitiesContext& entities)
        : _match(match), _settings(settings), _entities(entities) {}

    bool IsNetworkGame() const override { return _match.GameplayType == game::EGameplayType::Network; }
    bool IsSimulationEnabled(core::EntityId player) const override {
        return !_match.IsReplicated || (IsNetworkGame() && _settings.LocalPlayerPrediction && IsOwn(player));
    }
    bool IsLookControlledHere(core::EntityId player) const override {
        // Unlike the simulation, this doesn't depend on prediction: the local player's look stays
        // under control here even when LocalPlayerPrediction is off.
        return !_match.IsReplicated || (IsNetworkGame() && IsOwn(player));
    }
    bool IsNetworkGameWithIKEnabled() const override { return IsNetworkGame() && _settings.IKEnabled; }

private:
    bool IsOwn(core::EntityId id) const {
        const auto* player = _entities.TryGet<players::Player>(id);
        // An id without a Player entry counts as somebody else's.
        return player && player->Type == players::EPlayerType::Local;
    }

    const players::MatchInfo& _match;
    const game::NetworkSettings& _settings;
    const core::EntitiesContext& _entities;
};

} // namespace match
