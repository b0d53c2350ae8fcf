/*
 * Picks the effects of a shot from the configured rows, falling back when an entry is missing. The
 * other overloads of SelectWith build on the one that finds the ammunition's row, and the
 * constructor's check of the first row ensures that a search by tag ends with a result. The
 * selector refers to the asset lists without copying them, so the assets must outlive it.
 */
#include "battle/effects/BulletEffectTables.h"

#include "core/Errors.h"

#include <algorithm>
#include <numeric>

namespace battle {

using inventory::EWeaponAmmunition;

static const BulletEffectsForTag* FindTag(const BulletEffectsForAmmo& row, const std::string& tag) {
    const auto found = std::ranges::find(row.Tags, tag, &BulletEffectsForTag::Tag);
    return found == row.Tags.end() ? nullptr : &*found;
}

BulletEffectsSelector::BulletEffectsSelector(const BulletEffectsDatabaseAssets& assets)
    : _rows(assets.List), _robots(assets.Robots) {
    if (_rows.empty() || !FindTag(_rows.front(), DefaultTag)) {
        throw core::KeyNotFoundError(
            "DefaultEffect for bullets did not found! Add \"DefaultEffect\" tagged effect to list.");
    }
}

const BulletEffectsForAmmo& BulletEffectsSelector::SelectWith(EWeaponAmmunition ammo) const {
    const auto row = std::ranges::find(_rows, ammo, &BulletEffectsForAmmo::AmmoType);
    return row == _rows.end() ? _rows.front() : *row;
}

// Tries the tag and then the default in the ammunition's own row before doing the same in the
// first row. A row's own default therefore wins over an exact match in the first row.
const BulletEffectsForTag& BulletEffectsSelector::SelectWith(EWeaponAmmunition ammo, const std::string& tag) const {
    for (const BulletEffectsForAmmo* row : {&SelectWith(ammo), &_rows.front()}) {
        const BulletEffectsForTag* effects = FindTag(*row, tag);
        if (effects || (effects = FindTag(*row, DefaultTag))) {
            return *effects;
        }
    }
    return _rows.front().Tags.front(); // the constructor has checked that there is one
}

const BulletEffectForPlayer& BulletEffectsSelector::SelectWith(EWeaponAmmunition ammo,
                                                               const players::SkinId& victim) const {
    // Static, because callers receive a reference to it when the row has nothing for this type of
    // character.
    static const BulletEffectForPlayer None;
    const ECharacterType type = std::ranges::count(_robots, victim) > 0 ? ECharacterType::Robot : ECharacterType::Human;
    const std::vector<BulletEffectForPlayer>& effects = SelectWith(ammo).EffectsForPlayers;
    const auto found = std::ranges::find(effects, type, &BulletEffectForPlayer::CharacterType);
    return found == effects.end() ? None : *found;
}

const ImpactVariant* GetVariantByChance(const std::vector<ImpactVariant>& variants, core::Random& random) {
    const auto chance = [](int32_t sum, const ImpactVariant& variant) { return sum + std::max(variant.Chance, 0); };
    const int32_t total = std::accumulate(variants.begin(), variants.end(), 0, chance);
    // With weights 1 and 3 the total is 4: a draw of 0 picks the first variant, and 1 to 3 pick
    // the second. Negative weights count as 0.
    int32_t drawn = random.Next(total);
    for (const ImpactVariant& variant : variants) {
        drawn -= std::max(variant.Chance, 0);
        if (drawn < 0) {
            return &variant;
        }
    }
    return nullptr;
}

} // namespace battle
