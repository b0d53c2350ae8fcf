#pragma once

#include "core/entities/EntitiesContext.h"
#include "net/sync/Conversions.h"

namespace net {

/// Reads the input of a player on this device, for the server and for recordings.
class InputWriter final {
public:
    explicit InputWriter(const core::EntitiesContext& entities) : _entities(entities) {}

    /// Returns the player's input, or an empty record if there is none.
    PlayerInputDto GetPlayerInput(core::EntityId playerId) const;
    /// Whether the player moves or looks around. Commands don't count, because they are sent separately.
    bool IsInputPresent(core::EntityId playerId) const;
    PlayerClientDataDto GetPlayerClientData(core::EntityId playerId) const;
    static PlayerClientDataDto GetPlayerHitCollidersData(const players::Body& body);

private:
    const core::EntitiesContext& _entities;
};

/// Applies received or recorded input to a player.
class InputApplicator final {
public:
    InputApplicator(players::IPlayerInputHandler& inputs, const core::EntitiesContext& entities)
        : _inputs(inputs), _entities(entities) {}

    void ApplyInput(core::EntityId playerId, const PlayerInputDto& input, float deltaTime);

private:
    players::IPlayerInputHandler& _inputs;
    const core::EntitiesContext& _entities;
};

/// Applies the time stamps and hit box positions that a client sends in addition to its input.
class PlayerClientDataApplicator final {
public:
    explicit PlayerClientDataApplicator(core::EntitiesContext& entities) : _entities(entities) {}

    void SetClientTimeStamp(core::EntityId playerId, int32_t clientTimeStamp);
    void ApplyClientData(core::EntityId playerId, const PlayerClientDataDto& data, float deltaTime);
    /// Moves the player's hit boxes to their positions on the client. Values that are missing from the record don't
    /// change.
    void SyncCollidersToClient(core::EntityId playerId, const PlayerClientDataDto& data);

private:
    core::EntitiesContext& _entities;
};

} // namespace net
