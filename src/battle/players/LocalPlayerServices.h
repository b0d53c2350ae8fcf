#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/container/List.h"
#include "core/signals/SignalHandler.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"

namespace battle {

/// Learns from the match which player is the device's own.
class LocalPlayerProvider final
    : public core::Implements<ILocalPlayerProvider, players::ILocalPlayerSetter, core::IDisposable> {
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

/// Tells everybody who waits for it that the local player is there.
class LocalPlayerAddedSignalHandler final : public core::Implements<core::IDisposable> {
public:
    LocalPlayerAddedSignalHandler(players::IPlayerBusSubscriber& bus,
                                  const core::List<ILocalPlayerAddedListener>& listeners);
    void Dispose() override { _subscription.End(); }

private:
    void Process(const players::PlayerAddedSignal& signal);

    const core::List<ILocalPlayerAddedListener> _listeners;
    bool _hasLocalPlayer = false;
    core::Lifetime _subscription;
};

class ClientPlayerSignalBus final
    : public core::Extends<core::BaseSignalBus<IClientPlayerBus, IClientPlayerBusSubscriber>> {
public:
    ClientPlayerSignalBus() { DeclareSignal<LocalPlayerHealthLevelChangedSignal>(); }
};

using PlayerHealthLevelChangedSignalHandler =
    core::SignalHandler<LocalPlayerHealthLevelChangedSignal,
                        &IPlayerHealthLevelChangedListener::OnPlayerHealthLevelChange>;

} // namespace battle
