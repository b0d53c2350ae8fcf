/*
 * Fills in the weapons of a loadout according to the match's pick mode. The local provider starts
 * from the builder's loadout, adds upgrades and calls PickWeapons, which sets random weapons, sets
 * fists or leaves the loadout alone. Random weapons come from a list of all suitable pairs, from
 * which one is drawn.
 */
#include "inventory/loadouts/LoadoutProviders.h"

#include "core/collections/Collections.h"
#include "core/math/FloatExtension.h"
#include "inventory/ItemsConst.h"

namespace inventory {

namespace {

bool AreDifferentGuns(const WeaponItem& first, const WeaponItem& second) {
    // Both type and distance must differ, so two guns of different types with equal range don't
    // form a pair.
    return first.Type != EWeaponType::Melee && second.Type != EWeaponType::Melee && first.Type != second.Type &&
           !core::FloatExtension::Equal(first.Distance, second.Distance);
}

bool AreGunAndMelee(const WeaponItem& first, const WeaponItem& second) {
    // The order matters: the gun comes first and becomes the primary weapon. Items whose parent is
    // the fist don't count as melee weapons here.
    return first.Type != EWeaponType::Melee && second.Type == EWeaponType::Melee && second.ParentId != ItemsConst::Fist;
}

} // namespace

std::optional<std::pair<ItemId, ItemId>> ALoadoutProvider::GetRandomWeapons(EWeaponPickMode mode) const {
    const bool areGuns = mode == EWeaponPickMode::Random || mode == EWeaponPickMode::RandomPerTeam;
    const auto isSuitablePair = areGuns ? AreDifferentGuns : AreGunAndMelee;
    std::vector<std::pair<ItemId, ItemId>> pairs;
    // Tries each pair in both orders. Two suitable guns A and B give (A, B) and (B, A), so either
    // can become primary, while a gun and a melee weapon match in one order only.
    for (const WeaponItem& first : _weapons.GetItems()) {
        for (const WeaponItem& second : _weapons.GetItems()) {
            if (first.IsEnabled && second.IsEnabled && isSuitablePair(first, second)) {
                pairs.emplace_back(first.ParentId, second.ParentId);
            }
        }
    }
    return pairs.empty() ? std::nullopt : std::optional(core::RandomElem(pairs, _random));
}

void ALoadoutProvider::PatchLoadoutWithRandomWeapons(PlayerLoadoutInfo& loadout, EWeaponPickMode mode) const {
    // Without a pair, the loadout keeps the weapons it had, and PickWeapons still returns true.
    if (const auto pair = GetRandomWeapons(mode)) {
        std::tie(loadout.PrimaryWeapon, loadout.SecondaryWeapon) = *pair;
    }
}

bool ALoadoutProvider::PickWeapons(PlayerLoadoutInfo& loadout, EWeaponPickMode mode) const {
    switch (mode) {
    case EWeaponPickMode::Random:
    case EWeaponPickMode::RandomAndMelee:
    case EWeaponPickMode::RandomPerTeam:
        PatchLoadoutWithRandomWeapons(loadout, mode);
        return true;
    case EWeaponPickMode::ProcureOnSite:
        loadout.PrimaryWeapon = ItemsConst::Fist;
        loadout.SecondaryWeapon = {};
        return true;
    case EWeaponPickMode::Loadout:
    case EWeaponPickMode::Unknown:
        return false;
    }
    // Reached only by a number outside the cases above. The switch has no default, so a new mode
    // must be added to it or it ends up here.
    throw core::ArgumentOutOfRangeError(core::Format("There is no pick mode {0}.", static_cast<int>(mode)), "mode");
}

PlayerLoadoutInfo LocalPlayerLoadoutProvider::GetLoadoutForLocalPlayer() const {
    PlayerLoadoutInfo loadout = _builder.GetPlayerLoadoutInfo();
    // A debug override keeps the builder's loadout whole, including its weapons and upgrades.
    if (!loadout.DebugLoadoutOverride) {
        if (_upgrades) {
            loadout.WeaponUpgrades = _upgrades->GetAllUpgrades();
        }
        // The result can be ignored, because on false the builder's weapons are already the
        // player's own.
        PickWeapons(loadout, _mode.WeaponPickMode());
    }
    return loadout;
}

} // namespace inventory
