#include "content/Arsenal.h"

#include "content/Shop.h"
#include "content/Weapons.h"
#include "core/text/Format.h"
#include "inventory/Attachments.h"
#include "inventory/ItemsConst.h"
#include "match/GameModeHelper.h"

#include <array>
#include <cmath>

namespace content {

namespace {

using namespace inventory;
using enum EWeaponType;
using enum ERarity;
using Ammo = EWeaponAmmunition;

/// Returns the animation layer for hands that hold this type of weapon.
constexpr int32_t AnimatorLayerOf(EWeaponType type) {
    return type == Pistol ? 2 : type == Shotgun ? 3 : type == Melee ? 4 : 1;
}

Item MakeItem(const std::string& id, EItemType type, ERarity rarity = Common) {
    return {.Id = ItemId(id), .Rarity = rarity, .Type = type};
}

Item MakeWeapon(const Weapon& weapon) {
    Item item = MakeItem(weapon.Id().ToText(), EItemType::Weapon, weapon.rarity);
    item.Power = weapon.power;
    item.Price = weapon.price;
    item.Compensation = std::max(item.Price / 4, 50);
    item.CompensationType = ECurrencyType::Cores;
    return item;
}

WeaponItem MakeRow(const Gun& gun) {
    const bool isLauncher = gun.type == RocketLauncher;
    WeaponItem row{{.Type = gun.type,
                    .Projectile = isLauncher ? EWeaponProjectile::Rocket : EWeaponProjectile::Instantaneous,
                    .ProjectileSpeed = gun.speed,
                    .DamageType = isLauncher ? EDamageType::Explosive : EDamageType::Ballistic,
                    .Distance = gun.range,
                    .Damage = gun.damage,
                    .CriticalDamage = gun.head,
                    .HitImpulse = gun.type == SniperRifle || gun.type == RocketLauncher ? 160.0f : 45.0f,
                    .FireRate = gun.perMinute,
                    .ReloadingAnimationTime = gun.reload,
                    .BulletsInSpread = gun.bullets,
                    .IsSingleFireMode = gun.type == Pistol || gun.type == SniperRifle,
                    .DelayBeforeAutoShooting = gun.type == SniperRifle ? 0.4f : 0.15f,
                    .AnimatorLayer = AnimatorLayerOf(gun.type),
                    .AttackAreaMin = gun.from,
                    .AttackAreaMax = gun.to,
                    .MeleeApplyDelay = 0.1f,
                    .QuickAttackDamage = 40,
                    .RecoilPower = gun.climb,
                    .RecoilCoefficient = gun.climb / 10,
                    .RecoilAngle = 90,
                    .RandomRecoilAngle = 15,
                    .Shake = ShakeId("Shot")}};
    row.Ammunition = gun.ammo;
    row.Magazine = gun.magazine;
    row.Accuracy = {gun.standing, gun.running, 0.3f, 0.2f, gun.kick, 0.15f, 2};
    row.BulletMagnetism = !isLauncher;
    row.AimingAssist = {0.3f, 0.8f, 0.5f, 0.6f, 0.1f, 0.5f, 0.25f};
    row.ExplosiveItem = isLauncher ? ItemsConst::CavalierExplosive.ToText() : "";
    row.Flags = isLauncher ? "BulletDeathSignal,AutoFireModeDisabled" : "";
    row.QuickAttackCooldown = 1;
    // At this cost per round, a pack of universal ammunition, which holds 60 units, fills about one magazine.
    row.UniversalAmmoCost = std::max(1, 60 / gun.magazine);
    return row;
}

WeaponItem MakeRow(const Blade& blade) {
    WeaponItem row{{.Type = Melee,
                    .Projectile = EWeaponProjectile::Melee,
                    .DamageType = EDamageType::Contact,
                    .Distance = blade.reach,
                    .Damage = blade.damage,
                    .CriticalDamage = blade.fromBehind,
                    .HitImpulse = blade.damage * 1.6f,
                    .FireRate = blade.perMinute,
                    .AnimatorLayer = AnimatorLayerOf(Melee),
                    .AttackAreaMax = blade.reach,
                    .MeleeApplyDelay = blade.windUp,
                    .QuickAttackDamage = blade.damage}};
    row.Ammunition = blade.ammo;
    row.AimingAssist = {0.5f, 0.8f, 0.7f, 0.6f, 0, 0.7f, 0};
    return row;
}

/// Adds the weapons, sorted by type and ammunition.
void AddWeapons(InventoryDatabase& data) {
    for (const Weapon& weapon : Weapons()) {
        WeaponItem& row =
            data.Weapons.emplace_back(std::visit([](const auto& stats) { return MakeRow(stats); }, weapon.stats));
        row.ParentId = weapon.Id();
        row.Rarity = weapon.rarity;
        row.IsEnabled = row.ParentId != ItemsConst::Fist;
        if (!row.IsEnabled) {
            row.Flags = "NonDroppable";
            row.AnimatorLayer = 0;
        }
    }
    std::ranges::stable_sort(data.Weapons, {},
                             [](const WeaponItem& row) { return std::pair(row.Type, row.Ammunition); });
    for (const WeaponItem& row : data.Weapons) {
        data.Items.push_back(MakeWeapon(WeaponOf(row.ParentId)));
    }
}

void AddAmmunition(InventoryDatabase& data) {
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<Ammo>>([&](auto kind) {
        const Item& item =
            data.Items.emplace_back(MakeItem(core::Format("Ammunition.{0}", kind.name), EItemType::Ammunition));
        data.Ammunitions.push_back({item.Id, kind.value});
    });
    Item& universal =
        data.Items.emplace_back(MakeItem(ItemsConst::UniversalAmmunition.ToText(), EItemType::Ammunition));
    universal.PackSize = 60;
    universal.TakeOnContact = true;
}

void AddAttachments(InventoryDatabase& data) {
    for (const WeaponItem& weapon : data.Weapons) {
        if (weapon.ParentId == ItemsConst::Fist) {
            continue;
        }
        data.Attachments.push_back(CreateDefaultItem(weapon.ParentId, EAttachmentType::Skin));
        const std::string name = weapon.ParentId.ToText().substr(std::string_view("Weapon.").size());
        for (const auto& [paint, rarity] : Paints) {
            data.Attachments.push_back({.AttachmentId = AttachmentId(core::Format("{0}.Skin.{1}", name, paint)),
                                        .Template = paint,
                                        .AttachesTo = weapon.ParentId,
                                        .Rarity = rarity});
        }
    }
    for (const WeaponItem& row : data.Weapons) {
        const Weapon& weapon = WeaponOf(row.ParentId);
        for (const AttachmentSpec& part : weapon.parts) {
            const AttachmentItem usual = CreateDefaultItem(row.ParentId, part.type);
            if (std::ranges::count(data.Attachments, usual.AttachmentId, &AttachmentItem::AttachmentId) == 0) {
                data.Attachments.push_back(usual);
            }
            data.Attachments.push_back(
                {.AttachmentId = AttachmentId(core::Format("{0}.{1}.{2}", weapon.name, part.type, part.name)),
                 .Template = core::Format("{0}{1}", part.name, part.type),
                 .Type = part.type,
                 .AttachesTo = row.ParentId,
                 .Rarity = part.rarity,
                 .Parameters = {part.better.parameter, part.worse.parameter},
                 .ParameterValues = {part.better.value, part.worse.value}});
        }
    }
    for (AttachmentItem& attachment : data.Attachments) {
        attachment.Compensation = CompensationFor(attachment.Rarity);
        attachment.CompensationType = ECurrencyType::Cores;
    }
}

void AddConsumables(InventoryDatabase& data) {
    Item drop = MakeItem(ItemsConst::HealthDrop.ToText(), EItemType::Consumable);
    drop.TakeOnContact = drop.AutoApply = true;
    Item battery = MakeItem(ItemsConst::Battery.ToText(), EItemType::Consumable);
    battery.StackSize = 3;
    Item grenade = MakeItem(ItemsConst::Grenade.ToText(), EItemType::Consumable);
    grenade.StackSize = 3;
    data.Items.insert(data.Items.end(), {drop, battery, grenade});

    using enum EConsumableParameter;
    data.Consumables = {{.ParentId = drop.Id,
                         .Type = EConsumableType::Aid,
                         .Rarity = Common,
                         .Parameters = {Health},
                         .ParameterValues = {"35"}},
                        {.ParentId = battery.Id,
                         .Type = EConsumableType::Armor,
                         .Rarity = Common,
                         .UsesInLife = 1,
                         .Cancelable = true,
                         .Cooldown = 20,
                         .FsmStateTime = 2,
                         .PreActionTime = 0.5f,
                         .PostActionTime = 1.5f},
                        {.ParentId = grenade.Id,
                         .Type = EConsumableType::Throwable,
                         .Rarity = Common,
                         .UsesInLife = 2,
                         .Cooldown = 10,
                         .FsmStateTime = 0.8f,
                         .PreActionTime = 0.3f,
                         .PostActionTime = 0.5f,
                         .Parameters = {GrenadeExplosiveId, GrenadeTemplate},
                         .ParameterValues = {ItemsConst::GrenadeExplosive.ToText(), "Grenade"}}};
}

void AddExplosives(InventoryDatabase& data) {
    const auto add = [&](const ItemId& id, float damage, float radius) {
        data.Items.push_back(MakeItem(id.ToText(), EItemType::Explosive));
        data.Explosives.push_back(
            {.ParentId = id, .Damage = damage, .Radius = radius, .HitImpulse = 400, .DamageFilter = "Self,Enemies"});
    };
    // Players with full health and common armour survive even a grenade at their feet.
    add(ItemsConst::GrenadeExplosive, 145, 6);
    add(ItemsConst::DischargeExplosive, 90, 5);
    data.Explosives.back().DamageType = EDamageType::NonBlocking;
    data.Explosives.back().DamageFilter = "Enemies";
    add(ItemsConst::CavalierExplosive, 110, 4.5f);
    add(ItemsConst::BombExplosive, 250, 8);
}

void AddOtherItems(InventoryDatabase& data) {
    for (const ArmorOffer& offer : ArmorOffers) {
        data.Items.push_back(MakeItem(offer.id, EItemType::Armor, offer.rarity));
        data.Armor.push_back({data.Items.back().Id, offer.amount});
    }
    for (const ItemId& key : {ItemsConst::BronzeKeyItemId, ItemsConst::SilverKeyItemId, ItemsConst::GoldKeyItemId}) {
        Item& item = data.Items.emplace_back(MakeItem(key.ToText(), EItemType::Currency));
        item.StackSize = 100;
        item.TakeOnContact = true;
    }
}

/// Returns the fraction of a weapon's damage that each upgrade adds.
std::array<float, 5> UpgradeRates(float damage) {
    constexpr float Precision = 1000;
    std::array<float, 5> rates{0.04f, 0.03f, 0.03f, 0.03f, 0.025f}; // the first is larger, so that players notice it
    float total = 0;
    for (float& rate : rates) {
        // Hits deal whole points of damage, rounded up, and each upgrade must add at least one.
        const float points = std::ceil(damage * (1 + total)) + 1;
        const float least = (points - 0.5f) / damage - 1 - total;
        rate = std::max(rate, std::round(least * Precision) / Precision);
        total += rate;
    }
    return rates;
}

} // namespace

InventoryDatabase Arsenal() {
    InventoryDatabase data;
    data.ModelId = "Default";
    AddWeapons(data);
    AddAmmunition(data);
    AddAttachments(data);
    AddConsumables(data);
    AddExplosives(data);
    AddOtherItems(data);
    return data;
}

InventoryDatabase DeadlyArsenal() {
    constexpr float More = 1.3f;
    InventoryDatabase data = Arsenal();
    data.ModelId = "Deadly";
    for (WeaponItem& weapon : data.Weapons) {
        weapon.Damage *= More;
        weapon.CriticalDamage *= More;
    }
    return data;
}

WeaponAnimationDurationDatabaseAsset WeaponAnimationDurations() {
    WeaponAnimationDurationDatabaseAsset asset;
    for (const Weapon& weapon : Weapons()) {
        const Gun* gun = std::get_if<Gun>(&weapon.stats);
        if (gun && gun->secondsPerShell > 0) {
            asset.List.push_back(
                {.WeaponId = weapon.Id(), .ReloadingOneShell = gun->secondsPerShell, .ReloadingStop = gun->closing});
        }
    }
    return asset;
}

weapons::WeaponUpgradesDatabaseAsset WeaponUpgrades() {
    // In Cores; upgrades of cheaper and free weapons cost as if the weapon were worth this much.
    constexpr int32_t MinPrice = 400;
    weapons::WeaponUpgradesDatabaseAsset asset;
    for (const WeaponItem& weapon : Arsenal().Weapons) {
        if (weapon.ParentId != ItemsConst::Fist) {
            const int32_t worth = std::max(WeaponOf(weapon.ParentId).price, MinPrice);
            const std::array<float, 5> rates = UpgradeRates(weapon.Damage);
            asset.Models.push_back({.WeaponId = weapon.ParentId.ToText(),
                                    .Price1 = worth / 4,
                                    .Rate1 = rates[0],
                                    .Price2 = worth / 2,
                                    .Rate2 = rates[1],
                                    .Price3 = worth,
                                    .Rate3 = rates[2],
                                    .Price4 = worth * 2,
                                    .Rate4 = rates[3],
                                    .Price5 = worth * 5,
                                    .Rate5 = rates[4]});
        }
    }
    return asset;
}

ItemLootTemplatesDatabase LootTemplates() {
    // Also used for all items that aren't listed.
    return {{{.Id = ItemsConst::HealthDrop.ToText(), .TemplateName = "Loot"}}};
}

LootBoxKeysChancesDatabaseAsset KeyChances() {
    using enum ELootBoxKeyConditionType;
    LootBoxKeysChancesDatabaseAsset asset;
    for (const match::PlayableMode& offered : match::GameModeHelper::GetOfferedModes()) {
        const game::EGameMode mode = offered.Mode;
        if (!offered.IsAvailable) {
            continue;
        }
        asset.Models.insert(asset.Models.end(), {{mode, MeleeKill, ECurrencyType::SilverKey, 0.05f, 1},
                                                 {mode, MeleeKill, ECurrencyType::BronzeKey, 0.2f, 1},
                                                 {mode, RangedKill, ECurrencyType::GoldKey, 0.01f, 1},
                                                 {mode, RangedKill, ECurrencyType::SilverKey, 0.03f, 1},
                                                 {mode, RangedKill, ECurrencyType::BronzeKey, 0.1f, 1}});
        const bool isShort = mode == game::EGameMode::Gunfight;
        asset.Models.insert(asset.Models.end(), {{mode, Win, ECurrencyType::BronzeKey, isShort ? 0.35f : 1, 1},
                                                 {mode, Win, ECurrencyType::SilverKey, isShort ? 0.05f : 0.15f, 1},
                                                 {mode, Win, ECurrencyType::GoldKey, isShort ? 0.01f : 0.03f, 1},
                                                 {mode, Draw, ECurrencyType::BronzeKey, isShort ? 0.3f : 0.85f, 1},
                                                 {mode, Lose, ECurrencyType::BronzeKey, isShort ? 0.25f : 0.7f, 1}});
    }
    return asset;
}

} // namespace content
