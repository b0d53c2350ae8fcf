#pragma once

#include "core/random/RandomProvider.h"
#include "inventory/ItemTables.h"
#include "inventory/LoadoutSources.h"
#include "match/CommonSettings.h"

#include <utility>

namespace inventory {

/// Arms whoever joins a match on this device as its mode wants it.
class ALoadoutProvider {
public:
    /// Two enabled weapons that go together: two guns of different kind and range, or in the other modes a gun and a
    /// blade. Nothing when there are no such two.
    std::optional<std::pair<ItemId, ItemId>> GetRandomWeapons(EWeaponPickMode mode) const;
    /// Keeps the loadout's weapons when there are no others.
    void PatchLoadoutWithRandomWeapons(PlayerLoadoutInfo& loadout, EWeaponPickMode mode) const;

protected:
    ALoadoutProvider(const IWeaponItemsDatabase& weapons, core::INonSyncRandomProvider& random)
        : _random(random), _weapons(weapons) {}

    /// Gives the weapons of the mode; false where everybody brings weapons of its own: these are still to be chosen.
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
    const IWeaponUpgradesController* _upgrades; // where the player owns anything
    const match::ICommonSettingsHelper& _mode;
};

} // namespace inventory
