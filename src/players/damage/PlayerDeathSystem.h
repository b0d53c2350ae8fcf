#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"

namespace players {

/// Finds who has no health left and names the killer. Must be updated after the damage system.
class PlayerDeathSystem final : public core::Implements<core::IUpdatable> {
public:
    PlayerDeathSystem(IPlayerBus& bus, ICharacterDatabase& characters, core::EntitiesContext& entities)
        : _bus(bus), _characters(characters), _entities(entities) {}

    void Update(float deltaTime) override;

private:
    void Announce(core::EntityId id);
    /// One who has left since, or the world itself.
    Player KillerWhoIsGone(core::EntityId id) const;

    IPlayerBus& _bus;
    ICharacterDatabase& _characters;
    core::EntitiesContext& _entities;
};

} // namespace players
