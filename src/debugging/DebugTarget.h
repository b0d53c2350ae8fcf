#pragma once

#include "battle/players/LocalPlayer.h"
#include "debugging/DebugTools.h"

namespace debugging {

/// Determines which player the panels for bodies and weapons change: the selected player, or the local player if none
/// is selected.
class DebugTarget final {
public:
    DebugTarget(const DebugPlayersController& selection, const battle::ILocalPlayerProvider& localPlayer,
                const core::EntitiesContext& entities)
        : _selection(selection), _localPlayer(localPlayer), _entities(entities) {}

    /// Returns the player, or the null id if neither the selected nor the local player is in the match.
    core::EntityId Get() const {
        const core::EntityId selected = _selection.GetSelectedPlayer();
        const core::EntityId player = _entities.Has<players::Character>(selected) ? selected : _localPlayer.EntityId();
        return _entities.Has<players::Character>(player) ? player : core::EntityId::Null;
    }

private:
    const DebugPlayersController& _selection;
    const battle::ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
};

} // namespace debugging
