#pragma once

#include "battle/players/LocalPlayer.h"
#include "core/mediation/Updatables.h"
#include "core/signals/SignalHandler.h"
#include "players/character/Character.h"
#include "players/signals/PlayerListeners.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Aiming.h"
#include "weapons/Attacks.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"
#include "weapons/WeaponsSettings.h"

namespace battle {

class IQuickAttackController {
public:
    virtual ~IQuickAttackController() = default;
    /// Stops raising events for the rest of the match, so that quick attacks are never offered.
    virtual void Disable() = 0;
    /// Raises no events for `value` seconds, and then reports again whether a quick attack would hit.
    virtual void SetCooldown(float value) = 0;
};

/// Checks whether a quick melee attack by the local player would hit an enemy, and raises an event whenever that
/// changes.
class QuickAttackController final
    : public core::Implements<IQuickAttackController, core::IUpdatable, weapons::IDamageableRaycastListener,
                              players::IPlayerDeadListener> {
public:
    QuickAttackController(players::IPlayerBus& bus, const weapons::IWeaponDatabase& weapons,
                          const weapons::IPlayerWeaponHelper& helper, const players::ICharacterDatabase& characters,
                          const weapons::IDamageableHelper& damageable, const weapons::WeaponsSettings& settings,
                          const ILocalPlayerProvider& localPlayer)
        : _bus(bus),
          _weapons(weapons),
          _helper(helper),
          _characters(characters),
          _damageable(damageable),
          _settings(settings),
          _localPlayer(localPlayer) {}

    void Disable() override { _isEnabled = false; }
    void SetCooldown(float value) override { _cooldown = value; }
    void Update(float deltaTime) override;
    void OnDamageableUnderRay(core::EntityId playerId, core::EntityId damageableId, float distance) override;
    void OnDamageableExitRay(core::EntityId playerId, core::EntityId damageableId) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    players::IPlayerBus& _bus;
    const weapons::IWeaponDatabase& _weapons;
    const weapons::IPlayerWeaponHelper& _helper;
    const players::ICharacterDatabase& _characters;
    const weapons::IDamageableHelper& _damageable;
    const weapons::WeaponsSettings& _settings;
    const ILocalPlayerProvider& _localPlayer;
    bool _isEnabled = true;
    float _cooldown = 0;         // seconds
    std::optional<bool> _canHit; // last reported value; reset by a cooldown, so that it is reported again
    bool _hasValidTarget = false;
};

using QuickAttackSignalHandler =
    core::SignalHandler<weapons::QuickAttackSignal, &weapons::IQuickAttackListener::OnQuickAttackStateChanged>;

} // namespace battle
