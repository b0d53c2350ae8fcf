#pragma once

#include "core/mediation/Updatables.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"

namespace players {

/// Announces who comes, plays, pauses and leaves. Who is added takes part from the next update on.
/// Of who was removed the profile stays known, and what it did.
class PlayersManager final : public core::Implements<IPlayersManager, core::IUpdatable> {
public:
    PlayersManager(IPlayersDatabase& players, const IProfileDatabase& profiles, IPlayerBus& bus)
        : _players(players), _profiles(profiles), _bus(bus) {}

    void Add(core::EntityId entityId) override;
    void EnableAddedPlayers() override;
    void Enable(core::EntityId entityId) override;
    void Disable(core::EntityId entityId) override;
    void Remove(core::EntityId entityId) override;
    void Update(float) override { EnableAddedPlayers(); }

private:
    /// Whoever left before its turn is not enabled any more.
    void ForgetPending(core::EntityId entityId);

    IPlayersDatabase& _players;
    const IProfileDatabase& _profiles;
    IPlayerBus& _bus;
    std::vector<core::EntityId> _enableOnNextFrame;
    std::vector<core::EntityId> _enableNow; // what the running update still has to do
};

} // namespace players
