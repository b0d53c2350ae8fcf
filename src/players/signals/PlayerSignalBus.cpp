/*
 * Declares the signal types that the player bus carries, all at once when the bus is constructed.
 * The types come from the players, weapons and inventory namespaces, so one bus serves all three.
 */
#include "players/signals/PlayerSignalBus.h"

#include "inventory/ActiveAbilities.h"
#include "inventory/Loot.h"
#include "weapons/WeaponSignalHandlers.h"

namespace players {

PlayerSignalBus::PlayerSignalBus() {
    // These nine are the signals that have a listener interface in PlayerListeners.h.
    DeclareSignal<PlayerAddedSignal, PlayerRemovedSignal, PlayerEnableSignal, PlayerDisableSignal, SkinChangedSignal,
                  PlayerDeadSignal, PlayerDamageSignal, PlayerRespawnSignal, PlayerArmorDestroyedSignal>();
    DeclareSignal<weapons::WeaponChangedSignal, weapons::WeaponReloadingSignal, weapons::WeaponReloadedSignal,
                  weapons::WeaponStartAttackSignal, weapons::WeaponAimingSignal, weapons::FireModeChangedSignal,
                  weapons::WeaponAttackSignal, weapons::WeaponSheathedSignal, weapons::BulletDeathSignal,
                  weapons::BulletCreateSignal, weapons::BulletLaunchSignal,
                  weapons::PlayerCameraVisibilityChangedSignal, weapons::TargetCaptureStatusChangedSignal,
                  weapons::TargetInAimChangedSignal, weapons::QuickAttackSignal>();
    // The aura and jetpack signals are defined in PlayerSignals.h like the first group, but
    // PlayerListeners.h has no interface for them.
    DeclareSignal<inventory::AbilityStateChangedSignal, AuraStateChangeSignal, inventory::ItemLootSpawnedSignal,
                  inventory::ItemLootDestroyingSignal, inventory::ItemLootPickUpSignal, PlayerJetpackStateChangeSignal,
                  inventory::InventoryWeaponAddedSignal, inventory::InventoryWeaponRemovedSignal,
                  weapons::ConsumableStateChangedSignal>();
}

} // namespace players
