#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "match/DebugCommands.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"
#include "storage/IDataService.h"

// Cheats for matches that are simulated on this device.

namespace debugging {

struct PlayerCheatsData {
    bool InfiniteStamina = false;
    bool InfiniteAbilityCharge = false;
    bool IsInvulnerable = false;
    bool IsInvisible = false; // only to bots
    float Damage = 100;
    float Heal = 10;
    float Time = 3; // seconds that a button sets the match timer to
};

/// Stores the cheats between sessions.
class PlayerCheatsDataSettingsProvider {
public:
    static constexpr const char* DataKeyName = "PlayerCheatsData.Data";

    explicit PlayerCheatsDataSettingsProvider(storage::IDataService& data);

    /// Returns the cheats, which can be changed in place. Call Save to store the changes.
    PlayerCheatsData& GetData() { return _cheats; }
    void Save();

private:
    storage::IDataService& _data;
    PlayerCheatsData _cheats;
};

/// Applies the cheats to the local player. It does so at the end of a frame, because replays execute recorded commands
/// between two frames, and must repeat the cheats at the same point of the match.
class PlayerClientCheatsApplicator final
    : public core::Implements<players::IPlayerEnableListener, core::ILateUpdatable> {
public:
    PlayerClientCheatsApplicator(PlayerCheatsDataSettingsProvider& cheats, match::IDebugCommandHandler& commands,
                                 const battle::ILocalPlayerProvider& localPlayer, const core::EntitiesContext& entities)
        : _cheats(cheats), _commands(commands), _localPlayer(localPlayer), _entities(entities) {}

    bool InfiniteAbilityCharge() const { return _cheats.GetData().InfiniteAbilityCharge; }
    void SetInfiniteAbilityCharge(bool isInfinite);
    bool IsInvulnerable() const { return _cheats.GetData().IsInvulnerable; }
    void SetIsInvulnerable(bool isInvulnerable) { Switch(_cheats.GetData().IsInvulnerable, isInvulnerable); }
    bool IsInvisible() const { return _cheats.GetData().IsInvisible; }
    void SetIsInvisible(bool isInvisible) { Switch(_cheats.GetData().IsInvisible, isInvisible); }

    /// Called for each player that spawns. Reapplies the local player's invulnerability and invisibility, if they are
    /// on.
    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void LateUpdate(float deltaTime) override;

private:
    void Switch(bool& cheat, bool isOn);

    PlayerCheatsDataSettingsProvider& _cheats;
    match::IDebugCommandHandler& _commands;
    const battle::ILocalPlayerProvider& _localPlayer;
    const core::EntitiesContext& _entities;
    bool _isProtectionDue = false;
};

} // namespace debugging
