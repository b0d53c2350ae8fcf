#pragma once

#include "core/collections/Dictionary.h"
#include "core/random/Random.h"
#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"
#include "players/registry/Players.h"

#include <string>
#include <vector>

// Effects of shots, edited by hand in data/Configs/Effects. Effect names refer to data/Effects.json.

namespace battle {

struct ImpactVariant {
    std::vector<std::string> Variant; // effects that are played together
    int32_t Chance = 1;               // weight relative to the other variants
};
BOOST_DESCRIBE_STRUCT(ImpactVariant, (), (Variant, Chance))

/// Effects on surfaces of one material.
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
    std::vector<std::string> BloodSplash; // one of them appears on the wall behind the player
};
BOOST_DESCRIBE_STRUCT(BulletEffectForPlayer, (),
                      (CharacterType, PlayerImpactEffect, PlayerDeathImpactEffect, BloodSplash))

struct BulletEffectsForAmmo {
    inventory::EWeaponAmmunition AmmoType = inventory::EWeaponAmmunition::Light;
    std::vector<BulletEffectsForTag> Tags;
    std::vector<BulletEffectForPlayer> EffectsForPlayers;
    std::string MuzzleFlashEffect;
    std::string CaseEjectionEffect;
    std::string BulletTemplate; // name in the object pool
};
BOOST_DESCRIBE_STRUCT(BulletEffectsForAmmo, (),
                      (AmmoType, Tags, EffectsForPlayers, MuzzleFlashEffect, CaseEjectionEffect, BulletTemplate))

/// The effects for each type of ammunition. The first row is the default. It is used for ammunition without a row of
/// its own, and for materials if the ammunition's row has neither effects for them nor a default effect.
struct BulletEffectsDatabaseAssets {
    static constexpr const char* ConfigName = "BulletEffectsDatabase";
    static constexpr const char* ConfigKindFolder = "Effects";

    std::vector<BulletEffectsForAmmo> List;
    std::vector<players::SkinId> Robots; // all other skins are human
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
    core::Dictionary<inventory::ItemId, ArmorEffects> Armors; // only armour with its own effects

    const ArmorEffects& GetArmorEffect(const inventory::ItemId& armor) const {
        const ArmorEffects* effects = Armors.Find(armor);
        return effects ? *effects : Default;
    }
};
BOOST_DESCRIBE_STRUCT(ArmorEffectsDatabaseAssets, (), (Default, Armors))

/// Finds the effects of a shot, with a fallback for missing rows.
class BulletEffectsSelector {
public:
    static constexpr const char* DefaultTag = "DefaultEffect";

    /// Throws if the first row has no default effect.
    explicit BulletEffectsSelector(const BulletEffectsDatabaseAssets& assets);

    const BulletEffectsForAmmo& SelectWith(inventory::EWeaponAmmunition ammo) const;
    const BulletEffectsForTag& SelectWith(inventory::EWeaponAmmunition ammo, const std::string& tag) const;
    /// Returns the effects for hits on a player with this skin.
    const BulletEffectForPlayer& SelectWith(inventory::EWeaponAmmunition ammo, const players::SkinId& victim) const;

private:
    const std::vector<BulletEffectsForAmmo>& _rows;
    const std::vector<players::SkinId>& _robots;
};

/// Picks a random variant, weighted by Chance. Returns null if no variant has a positive weight.
const ImpactVariant* GetVariantByChance(const std::vector<ImpactVariant>& variants, core::Random& random);

} // namespace battle
