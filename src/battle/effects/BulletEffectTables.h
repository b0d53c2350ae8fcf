#pragma once

#include "core/collections/Dictionary.h"
#include "core/random/Random.h"
#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"
#include "players/registry/Players.h"

#include <string>
#include <vector>

// What shots look like, as a person writes it down in data/Configs/Effects. Effects are named as in data/Effects.json.

namespace battle {

struct ImpactVariant {
    std::vector<std::string> Variant; // all at once
    int32_t Chance = 1;               // measured by those of the others
};
BOOST_DESCRIBE_STRUCT(ImpactVariant, (), (Variant, Chance))

/// The effects on what is made of some material.
struct BulletEffectsForTag {
    std::string Tag;
    std::vector<ImpactVariant> ImpactEffect;
    std::string DecalEffect;
};
BOOST_DESCRIBE_STRUCT(BulletEffectsForTag, (), (Tag, ImpactEffect, DecalEffect))

enum class ECharacterType { Human, Robot };
BOOST_DESCRIBE_ENUM(ECharacterType, Human, Robot)

struct BulletEffectForPlayer {
    ECharacterType CharacterType = ECharacterType::Human;
    std::string PlayerImpactEffect;
    std::string PlayerDeathImpactEffect;
    std::vector<std::string> BloodSplash; // one of them, on the wall behind
};
BOOST_DESCRIBE_STRUCT(BulletEffectForPlayer, (),
                      (CharacterType, PlayerImpactEffect, PlayerDeathImpactEffect, BloodSplash))

struct BulletEffectsForAmmo {
    inventory::EWeaponAmmunition AmmoType = inventory::EWeaponAmmunition::Light;
    std::vector<BulletEffectsForTag> Tags;
    std::vector<BulletEffectForPlayer> EffectsForPlayers;
    std::string MuzzleFlashEffect;
    std::string CaseEjectionEffect;
    std::string BulletTemplate; // in the pool
};
BOOST_DESCRIBE_STRUCT(BulletEffectsForAmmo, (),
                      (AmmoType, Tags, EffectsForPlayers, MuzzleFlashEffect, CaseEjectionEffect, BulletTemplate))

/// The first row holds for all ammunition that has none, and for materials that a row doesn't name at all.
struct BulletEffectsDatabaseAssets {
    static constexpr const char* ConfigName = "BulletEffectsDatabase";
    static constexpr const char* ConfigKindFolder = "Effects";

    std::vector<BulletEffectsForAmmo> List;
    std::vector<players::SkinId> Robots; // all other skins are worn by people
};
BOOST_DESCRIBE_STRUCT(BulletEffectsDatabaseAssets, (), (List, Robots))

struct ArmorEffects {
    std::string HitEffectTemplate;
    std::string DestroyedEffectTemplate;
};
BOOST_DESCRIBE_STRUCT(ArmorEffects, (), (HitEffectTemplate, DestroyedEffectTemplate))

struct ArmorEffectsDatabaseAssets {
    static constexpr const char* ConfigName = "ArmorEffectsDatabase";
    static constexpr const char* ConfigKindFolder = "Effects";

    ArmorEffects Default;
    core::Dictionary<inventory::ItemId, ArmorEffects> Armors; // that look otherwise

    const ArmorEffects& GetArmorEffect(const inventory::ItemId& armor) const {
        const ArmorEffects* effects = Armors.Find(armor);
        return effects ? *effects : Default;
    }
};
BOOST_DESCRIBE_STRUCT(ArmorEffectsDatabaseAssets, (), (Default, Armors))

/// Finds the rows. Without an own one there is always another that will do.
class BulletEffectsSelector {
public:
    static constexpr const char* DefaultTag = "DefaultEffect";

    /// A table without a default effect is an error.
    explicit BulletEffectsSelector(const BulletEffectsDatabaseAssets& assets);

    const BulletEffectsForAmmo& SelectWith(inventory::EWeaponAmmunition ammo) const;
    const BulletEffectsForTag& SelectWith(inventory::EWeaponAmmunition ammo, const std::string& tag) const;
    /// The effects on who wears such a skin.
    const BulletEffectForPlayer& SelectWith(inventory::EWeaponAmmunition ammo, const players::SkinId& victim) const;

private:
    const std::vector<BulletEffectsForAmmo>& _rows;
    const std::vector<players::SkinId>& _robots;
};

/// Draws a variant by its chance; null when there is nothing to draw from.
const ImpactVariant* GetVariantByChance(const std::vector<ImpactVariant>& variants, core::Random& random);

} // namespace battle
