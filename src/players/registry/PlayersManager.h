#pragma once

#include "core/mediation/Updatables.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerSignalBus.h"

namespace players {

/// Adds, enables, disables and removes players, and notifies listeners. New players are enabled in the next update. The
/// profiles and statistics of removed players are kept.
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
    /// Makes sure that a player who has been removed or disabled isn't enabled by the next update.
    void ForgetPending(core::EntityId entityId);

    IPlayersDatabase& _players;
    const IProfileDatabase& _profiles;
    IPlayerBus& _bus;
    std::vector<core::EntityId> _enableOnNextFrame;
    std::vector<core::EntityId> _enableNow; // still to be enabled by the current update
};

} // namespace players
