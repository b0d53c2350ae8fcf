#include "players/registry/PlayersManager.h"

namespace players {

void PlayersManager::Add(core::EntityId entityId) {
    const auto player = _players.GetShared(entityId);
    const auto profile = _profiles.Get(entityId);
    if (player && profile) {
        _enableOnNextFrame.push_back(entityId); // before the signal, because a listener may remove the player again
        _bus.Fire(PlayerAddedSignal{.Player = *player, .Profile = *profile});
    }
}

void PlayersManager::EnableAddedPlayers() {
    if (_enableNow.empty()) {
        _enableNow.swap(_enableOnNextFrame);
    }
    while (!_enableNow.empty()) {
        const core::EntityId next = _enableNow.front();
        _enableNow.erase(_enableNow.begin());
        Enable(next);
    }
}

void PlayersManager::Enable(core::EntityId entityId) {
    if (const auto player = _players.GetShared(entityId)) { // shared, because a listener may remove the player
        _bus.Fire(PlayerEnableSignal{.Player = *player});
        player->Enabled = true;
    }
}

void PlayersManager::Disable(core::EntityId entityId) {
    if (const auto player = _players.GetShared(entityId)) {
        player->Enabled = false;
        _bus.Fire(PlayerDisableSignal{.Player = *player});
        ForgetPending(entityId);
    }
}

void PlayersManager::Remove(core::EntityId entityId) {
    if (const auto player = _players.GetShared(entityId)) {
        _players.Remove(entityId); // before the signal, because a listener may try to remove the player again
        ForgetPending(entityId);
        _bus.Fire(PlayerRemovedSignal{.Player = *player});
    }
}

void PlayersManager::ForgetPending(core::EntityId entityId) {
    std::erase(_enableOnNextFrame, entityId);
    std::erase(_enableNow, entityId);
}

} // namespace players
