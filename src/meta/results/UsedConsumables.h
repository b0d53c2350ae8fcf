#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "match/GameplaySignals.h"
#include "meta/trade/Inventory.h"
#include "players/registry/LocalPlayer.h"

namespace meta {

/// Removes the consumables used in a match from the player's inventory: when the player leaves, when the program pauses
/// or ends, and when the match is disposed of, because players who have lost the connection leave without a signal.
class ConsumableGameEndHandler final
    : public core::Implements<match::IGameLeaveListener, core::IApplicationPauseListener,
                              core::IApplicationQuitListener, core::IDisposable> {
public:
    ConsumableGameEndHandler(const players::ILocalPlayerProvider& localPlayer, IInventory& inventory,
                             const core::EntitiesContext& entities)
        : _localPlayer(localPlayer), _inventory(inventory), _entities(entities) {}

    void OnGameLeave(const match::GameLeaveSignal&) override { SaveUses(); }
    void OnApplicationPause(bool isPaused, float pauseSeconds) override;
    void OnApplicationQuit() override { SaveUses(); }
    void Dispose() override { SaveUses(); }

private:
    void SaveUses();

    const players::ILocalPlayerProvider& _localPlayer;
    IInventory& _inventory;
    const core::EntitiesContext& _entities;
    int32_t _savedUses = 0; // already removed from the inventory during this match
};

} // namespace meta
