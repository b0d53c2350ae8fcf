#pragma once

#include "core/config/JsonRange.h"
#include "core/text/StringConverter.h"
#include "inventory/ItemIds.h"
#include "inventory/ItemKinds.h"
#include "inventory/ParameterLists.h"
#include "players/character/CharacterParameter.h"

#include <array>
#include <string>
#include <vector>

// The rows of the designers' tables. Every item except attachments has an Item row. The tables for each kind add
// further data under the same id.

namespace inventory {

struct Item {
    static constexpr std::string_view Required[] = {"StackSize", "PackSize", "Rarity",      "Type",
                                                    "Power",     "Price",    "Compensation"};

    ItemId Id;
    int32_t StackSize = 1; // maximum that a player can carry
    int32_t PackSize = 1;  // number in each piece of loot
    ERarity Rarity = ERarity::None;
    EItemType Type = EItemType::Weapon;
    bool TakeOnContact = false;
    bool AutoApply = false; // a consumable that takes effect at once instead of being carried
    int32_t Power = 0;      // how much bots prefer a weapon
    int32_t Price = 0;
    int32_t Compensation = 0; // paid instead of the item if the player already owns it
    ECurrencyType CompensationType = ECurrencyType::Paid;

    const ItemId& RowId() const { return Id; }
    const std::string& ToText() const { return Id.ToText(); }
};
BOOST_DESCRIBE_STRUCT(Item, (),
                      (Id, StackSize, PackSize, Rarity, Type, TakeOnContact, AutoApply, Power, Price, Compensation,
                       CompensationType))

/// The stats that a new weapon in play copies from its row.
struct WeaponStats {
    EWeaponType Type = EWeaponType::Empty;
    EWeaponProjectile Projectile = EWeaponProjectile::Bullet;
    float ProjectileSpeed = 0; // metres per second
    EDamageType DamageType = EDamageType::Ballistic;
    float Distance = 0; // range in metres
    float Damage = 0;
    float CriticalDamage = 0;
    float HitImpulse = 0;
    float FireRate = 0; // rounds per minute
    float ReloadingTimeScale = 1;
    float ReloadingAnimationTime = 0; // seconds
    int32_t BulletsInSpread = 1;
    float BurstModeTimeout = 0; // seconds between bursts
    int32_t BurstModeRoundsNumber = 0;
    bool IsSingleFireMode = false;
    float DelayBeforeAutoShooting = 0; // seconds between aiming at an enemy and the first automatic shot
    int32_t AnimatorLayer = 0;
    float AttackAreaMin = 0; // metres; bots use the weapon at distances from this to AttackAreaMax
    float AttackAreaMax = 0;
    float MeleeApplyDelay = 0; // seconds between the start of a melee attack and its impact
    float QuickAttackDamage = 0;
    float RecoilPower = 0;
    float RecoilCoefficient = 0;
    float RecoilAngle = 0;
    int32_t RandomRecoilAngle = 0;
    ShakeId Shake;
    float AimingShakeMultiplier = 1;
};
BOOST_DESCRIBE_STRUCT(WeaponStats, (),
                      (Type, Projectile, ProjectileSpeed, DamageType, Distance, Damage, CriticalDamage, HitImpulse,
                       FireRate, ReloadingTimeScale, ReloadingAnimationTime, BulletsInSpread, BurstModeTimeout,
                       BurstModeRoundsNumber, IsSingleFireMode, DelayBeforeAutoShooting, AnimatorLayer, AttackAreaMin,
                       AttackAreaMax, MeleeApplyDelay, QuickAttackDamage, RecoilPower, RecoilCoefficient, RecoilAngle,
                       RandomRecoilAngle, Shake, AimingShakeMultiplier))

struct WeaponItem : WeaponStats {
    static constexpr std::string_view Required[] = {"Type",
                                                    "Projectile",
                                                    "ProjectileSpeed",
                                                    "Distance",
                                                    "Damage",
                                                    "CriticalDamage",
                                                    "FireRate",
                                                    "ReloadingAnimationTime",
                                                    "BulletsInSpread",
                                                    "AttackAreaMin",
                                                    "AttackAreaMax",
                                                    "QuickAttackDamage",
                                                    "Ammunition"};
    static constexpr core::JsonRange Ranges[] = {
        {"FireRate", 1, 6000}, {"BulletsInSpread", 1, 100}, {"Distance", 0.01}};
    static constexpr std::string_view Unused[] = {"PenetrationPower", "CriticalQuickAttackDamage",
                                                  "DistanceCurveModifier"};

    ItemId ParentId;
    bool IsEnabled = false; // players can choose it, find it as loot and get it in random loadouts
    ERarity Rarity = ERarity::None;
    EWeaponAmmunition Ammunition = EWeaponAmmunition::Light;
    int32_t Magazine = 0;
    /// In this order: the spread in degrees when standing and when running; the seconds to change to each; the recoil
    /// of a shot, the seconds until it starts to fade, and how much then fades per second. Recoil is relative to the
    /// running spread.
    std::array<float, 7> Accuracy = {0, 0, 1, 1, 0.2f, 0.5f, 0.4f};
    bool BulletMagnetism = false;
    /// The zones around the crosshair, in this order: red zone and its slowdown; yellow zone, its slowdown and
    /// attraction; green zone and its attraction. See WeaponAimingAssist.
    std::array<float, 7> AimingAssist = {};
    // How many seconds to highlight the screen after the player fires this weapon, and after they hit someone with it.
    std::array<float, 2> ScreenHighlight = {0.1f, 0};
    std::string ExplosiveItem;     // the explosive carried by its projectiles
    std::string Flags;             // names of EWeaponFlags, separated by commas
    float QuickAttackCooldown = 0; // seconds
    // How many universal rounds count as one round for this weapon. If 0, any number of them counts as ten rounds.
    int32_t UniversalAmmoCost = 0;

    const ItemId& RowId() const { return ParentId; }
    std::string Fault() const {
        return Magazine >= 1 || Type == EWeaponType::Melee ? "" : "Magazine: expected at least 1";
    }
};
BOOST_DESCRIBE_STRUCT(WeaponItem, (WeaponStats),
                      (ParentId, IsEnabled, Rarity, Ammunition, Magazine, Accuracy, BulletMagnetism, AimingAssist,
                       ScreenHighlight, ExplosiveItem, Flags, QuickAttackCooldown, UniversalAmmoCost))

struct AmmunitionItem {
    static constexpr std::string_view Required[] = {"Type"};

    ItemId ParentId;
    EWeaponAmmunition Type = EWeaponAmmunition::Light;

    const ItemId& RowId() const { return ParentId; }
};
BOOST_DESCRIBE_STRUCT(AmmunitionItem, (), (ParentId, Type))

struct AttachmentItem {
    static constexpr std::string_view Required[] = {"Type", "Compensation", "CompensationType"};

    inventory::AttachmentId AttachmentId;
    std::string Template; // name of the model; for a skin, the name of its paint
    EAttachmentType Type = EAttachmentType::Skin;
    ItemId AttachesTo;
    ERarity Rarity = ERarity::None;
    bool IsDefault = false; // fitted unless the player chooses another part
    int32_t Compensation = 0;
    ECurrencyType CompensationType = ECurrencyType::Paid;
    bool IsDailyReward = false;
    std::vector<players::ECharacterParameter> Parameters;
    std::vector<float> ParameterValues;

    const inventory::AttachmentId& RowId() const { return AttachmentId; }
    bool IsSkin() const { return Type == EAttachmentType::Skin; }
    /// Returns the parameter's value, or 0 if the row doesn't list it.
    float GetParameterValue(players::ECharacterParameter parameter) const {
        const float* value = FindParameter(Parameters, ParameterValues, parameter);
        return value ? *value : 0;
    }
    const std::string& ToText() const { return AttachmentId.ToText(); }
};
BOOST_DESCRIBE_STRUCT(AttachmentItem, (),
                      (AttachmentId, Template, Type, AttachesTo, Rarity, IsDefault, Compensation, CompensationType,
                       IsDailyReward, Parameters, ParameterValues))

inline std::vector<AttachmentId> IdsOf(const std::vector<const AttachmentItem*>& items) {
    std::vector<AttachmentId> ids;
    for (const AttachmentItem* item : items) {
        ids.push_back(item->AttachmentId);
    }
    return ids;
}

struct ConsumableItem {
    static constexpr std::string_view Required[] = {"Type", "UsesInLife", "Cooldown", "Parameters"};

    ItemId ParentId;
    EConsumableType Type = EConsumableType::Aid;
    ERarity Rarity = ERarity::None;
    int32_t UsesInLife = 0;
    bool Cancelable = false;
    float Cooldown = 0; // seconds, like the three fields below
    float FsmStateTime = 0;
    float PreActionTime = 0;
    float PostActionTime = 0;
    std::vector<EConsumableParameter> Parameters;
    std::vector<std::string> ParameterValues;

    const ItemId& RowId() const { return ParentId; }
    /// Throws if the row doesn't list the parameter.
    template <class T>
    T GetParamValue(EConsumableParameter parameter) const {
        if (const std::string* value = FindParameter(Parameters, ParameterValues, parameter)) {
            return core::StringConverter::ConvertFromString<T>(*value);
        }
        throw core::KeyNotFoundError(ParentId.ToText() + " has no parameter " + core::EnumName(parameter) + ".");
    }
};
BOOST_DESCRIBE_STRUCT(ConsumableItem, (),
                      (ParentId, Type, Rarity, UsesInLife, Cancelable, Cooldown, FsmStateTime, PreActionTime,
                       PostActionTime, Parameters, ParameterValues))

struct ExplosiveItem {
    static constexpr std::string_view Required[] = {"Damage", "Radius", "DamageFilter"};

    ItemId ParentId;
    float Damage = 0;
    float Radius = 0; // metres
    float HitImpulse = 0;
    EDamageType DamageType = EDamageType::Explosive;
    std::string DamageFilter; // names of EDamageFilter, separated by commas

    const ItemId& RowId() const { return ParentId; }
};
BOOST_DESCRIBE_STRUCT(ExplosiveItem, (), (ParentId, Damage, Radius, HitImpulse, DamageType, DamageFilter))

struct ArmorItem {
    static constexpr std::string_view Required[] = {"Amount"};

    ItemId Id;
    int32_t Amount = 0; // the wearer's maximum armour

    const ItemId& RowId() const { return Id; }
    const std::string& ToText() const { return Id.ToText(); }
};
BOOST_DESCRIBE_STRUCT(ArmorItem, (), (Id, Amount))

/// How long the stages of reloading a weapon take, in seconds.
struct WeaponAnimationDuration {
    ItemId WeaponId;
    float Reloading = 0;
    float ReloadingOneShell = 0;
    float ReloadingStop = 0;

    const ItemId& RowId() const { return WeaponId; }
};
BOOST_DESCRIBE_STRUCT(WeaponAnimationDuration, (), (WeaponId, Reloading, ReloadingOneShell, ReloadingStop))

} // namespace inventory
