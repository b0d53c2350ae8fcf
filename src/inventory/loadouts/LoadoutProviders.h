#pragma once

#include "core/random/RandomProvider.h"
#include "inventory/ItemTables.h"
#include "inventory/LoadoutSources.h"
#include "match/CommonSettings.h"

#include <utility>

namespace inventory {

/// Chooses weapons for the loadouts of players on this device, depending on the match's mode.
class ALoadoutProvider {
public:
    /// Returns two random weapons that complement each other: two guns of different types and ranges, or a gun and a
    /// melee weapon, depending on the mode. Returns nullopt if there is no such pair.
    std::optional<std::pair<ItemId, ItemId>> GetRandomWeapons(EWeaponPickMode mode) const;
    /// Replaces the loadout's weapons with random ones, if there is a suitable pair.
    void PatchLoadoutWithRandomWeapons(PlayerLoadoutInfo& loadout, EWeaponPickMode mode) const;

protected:
    ALoadoutProvider(const IWeaponItemsDatabase& weapons, core::INonSyncRandomProvider& random)
        : _random(random), _weapons(weapons) {}

    /// Sets the weapons if the mode prescribes them. Returns false if players bring their own, which the caller must
    /// set.
    bool PickWeapons(PlayerLoadoutInfo& loadout, EWeaponPickMode mode) const;

    core::INonSyncRandomProvider& _random;

private:
    const IWeaponItemsDatabase& _weapons;
};

class LocalPlayerLoadoutProvider final : public ALoadoutProvider {
public:
    LocalPlayerLoadoutProvider(const IWeaponItemsDatabase& weapons, const IPlayerLoadoutInfoBuilder& builder,
                               const IWeaponUpgradesController* upgrades, const match::ICommonSettingsHelper& mode,
                               core::INonSyncRandomProvider& random)
        : ALoadoutProvider(weapons, random), _builder(builder), _upgrades(upgrades), _mode(mode) {}

    PlayerLoadoutInfo GetLoadoutForLocalPlayer() const;

private:
    const IPlayerLoadoutInfoBuilder& _builder;
    const IWeaponUpgradesController* _upgrades; // null without a player profile
    const match::ICommonSettingsHelper& _mode;
};

} // namespace inventory
