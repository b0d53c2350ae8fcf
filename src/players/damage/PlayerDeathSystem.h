#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"

namespace players {

/// Detects characters with no health left and reports their deaths and killers. Must be updated after the damage
/// system.
class PlayerDeathSystem final : public core::Implements<core::IUpdatable> {
public:
    PlayerDeathSystem(IPlayerBus& bus, ICharacterDatabase& characters, core::EntitiesContext& entities)
        : _bus(bus), _characters(characters), _entities(entities) {}

    void Update(float deltaTime) override;

private:
    void Announce(core::EntityId id);
    /// Returns a stand-in for a killer who has left the match, or the environment if there was no killer.
    Player GetDepartedKiller(core::EntityId id) const;

    IPlayerBus& _bus;
    ICharacterDatabase& _characters;
    core::EntitiesContext& _entities;
};

} // namespace players
