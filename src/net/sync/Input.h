#pragma once

#include "core/entities/EntitiesContext.h"
#include "net/sync/Conversions.h"

namespace net {

/// Reads what a player on this device does, for the server and for recordings.
class InputWriter final {
public:
    explicit InputWriter(const core::EntitiesContext& entities) : _entities(entities) {}

    /// Reads the player's input and never fails: without one the record is empty.
    PlayerInputDto GetPlayerInput(core::EntityId playerId) const;
    /// The player's look now, in degrees: commands bring it along, so that shots leave as they do here.
    std::optional<Vector2Dto> GetPlayerLook(core::EntityId playerId) const;
    /// Whether the player moves or looks round; commands travel by themselves.
    bool IsInputPresent(core::EntityId playerId) const;
    PlayerClientDataDto GetPlayerClientData(core::EntityId playerId) const;
    static PlayerClientDataDto GetPlayerHitCollidersData(const players::Body& body);

private:
    const core::EntitiesContext& _entities;
};

/// Lets a player do what was received or recorded.
class InputApplicator final {
public:
    InputApplicator(players::IPlayerInputHandler& inputs, const core::EntitiesContext& entities)
        : _inputs(inputs), _entities(entities) {}

    void ApplyInput(core::EntityId playerId, const PlayerInputDto& input, float deltaTime);

private:
    players::IPlayerInputHandler& _inputs;
    const core::EntitiesContext& _entities;
};

/// Keeps what a client tells of itself beside its input.
class PlayerClientDataApplicator final {
public:
    explicit PlayerClientDataApplicator(core::EntitiesContext& entities) : _entities(entities) {}

    void SetClientTimeStamp(core::EntityId playerId, int32_t clientTimeStamp);
    void ApplyClientData(core::EntityId playerId, const PlayerClientDataDto& data, float deltaTime);
    /// What the record lacks stays where it is.
    void SyncCollidersToClient(core::EntityId playerId, const PlayerClientDataDto& data);

private:
    core::EntitiesContext& _entities;
};

} // namespace net
