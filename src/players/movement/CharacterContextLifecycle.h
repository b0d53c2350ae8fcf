#pragma once

#include "players/movement/CharacterContext.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"

namespace players {

/// Creates a new player's movement context. The components that it refers to must exist already.
class PlayerCharacterContextFiller final : public core::Implements<IPlayerFiller> {
public:
    PlayerCharacterContextFiller(core::EntitiesContext& entities, ICharacterContextDatabase& contexts)
        : _entities(entities), _contexts(contexts) {}

    void OnAdded(const PlayerAddedSignal& signal) override;
    void OnRemoved(const PlayerRemovedSignal& signal) override;

private:
    core::EntitiesContext& _entities;
    ICharacterContextDatabase& _contexts;
};

/// Allows players to move while they are enabled. Players who die while flying with a jetpack start to fall.
class CharacterContextActivator final
    : public core::Implements<IPlayerEnableListener, IPlayerDisableListener, IPlayerDeadListener> {
public:
    CharacterContextActivator(const ICharacterContextDatabase& contexts, ICharacterFsm& fsm)
        : _contexts(contexts), _fsm(fsm) {}

    void OnPlayerEnable(const PlayerEnableSignal& signal) override { SetEnabled(signal.Player.EntityId, true); }
    void OnPlayerDisable(const PlayerDisableSignal& signal) override { SetEnabled(signal.Player.EntityId, false); }
    void OnPlayerDead(const PlayerDeadSignal& signal) override;

private:
    void SetEnabled(core::EntityId playerId, bool isEnabled);

    const ICharacterContextDatabase& _contexts;
    ICharacterFsm& _fsm;
};

} // namespace players
