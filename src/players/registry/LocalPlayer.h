#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "players/registry/PlayerServices.h"

namespace players {

/// Identifies the player controlled on this device. Both ids are null until the local player has joined. They remain
/// set for the results after the match.
class ILocalPlayerProvider {
public:
    virtual ~ILocalPlayerProvider() = default;
    virtual core::PlayerId Id() const = 0;
    virtual core::EntityId EntityId() const = 0;
    virtual bool IsLocal(core::PlayerId id) const = 0;
    virtual bool IsLocal(core::EntityId id) const = 0;
};

/// Stores the local player's ids. They are set when the player joins.
class LocalPlayerProvider final : public core::Implements<ILocalPlayerProvider, ILocalPlayerSetter, core::IDisposable> {
public:
    core::PlayerId Id() const override { return _id; }
    core::EntityId EntityId() const override { return _entityId; }
    bool IsLocal(core::PlayerId id) const override { return id == _id; }
    bool IsLocal(core::EntityId id) const override { return id == _entityId; }

    void SetLocal(core::PlayerId playerId, core::EntityId entityId) override {
        _id = playerId;
        _entityId = entityId;
    }
    void Dispose() override { SetLocal({}, {}); }

private:
    core::PlayerId _id;
    core::EntityId _entityId;
};

} // namespace players
