#include "content/Arsenal.h"

#include "content/Shop.h"
#include "core/text/Format.h"
#include "inventory/Attachments.h"
#include "inventory/ItemsConst.h"
#include "match/GameModeHelper.h"

namespace content {

namespace {

using namespace inventory;
using enum EWeaponType;
using enum ERarity;
using Ammo = EWeaponAmmunition;

struct Gun {
    const char* name;
    EWeaponType type;
    Ammo ammo;
    ERarity rarity;
    int32_t power; // how much bots want it
    float damage;  // of one bullet
    float head;
    int32_t bullets; // in one shot
    float perMinute;
    int32_t magazine;
    float reload;   // seconds
    float range;    // metres
    float speed;    // metres a second
    float standing; // degrees of spread, from the hip
    float running;
    float kick;  // of the running spread, added by each shot
    float climb; // degrees by which an aimed shot moves the look
    float from;  // metres between which it is at its best
    float to;
};

// Beside this table, the tool prints how long each takes to kill.
// clang-format off
constexpr Gun Guns[] = {
    //                                                      damage  head  bullets  rate  mag. reload range speed  standing run  kick  climb  best
    {"Spearhead", Rifle,          Ammo::Light,    Common, 60,  21,   36,  1,       600,  30,  2.2f,  70,  220,    0.8f,  2.5f, 0.14f, 0.5f, 8, 40},
    {"FX200",     Pistol,         Ammo::Light,    Common, 30,  27,   48,  1,       330,  12,  1.4f,  35,  180,    0.6f,  1.5f, 0.2f, 0.8f,  3, 20},
    {"A45",       Pistol,         Ammo::Heavy,    Rare,   45,  48,   96,  1,       190,   7,  1.8f,  45,  200,    0.7f,  2,    0.5f, 2,     5, 30},
    {"Strip",     Shotgun,        Ammo::Fraction, Common, 50,  14,   20,  8,       100,   6,  0.5f,  18,  150,    2.8f,  5,    0.1f, 3,     0,  8},
    {"Liberator", SniperRifle,    Ammo::Heavy,    Epic,   75, 130,  250,  1,        55,   5,  2.8f, 150,  400,    3,     6,    0.2f, 4,    12, 90},
    {"Stinger",   SubmachineGun,  Ammo::Light,    Common, 55,  17,   26,  1,       900,  35,  1.8f,  30,  180,    1.5f,  2.5f, 0.36f, 0.4f, 0, 15},
    {"HeavyRain", MachineGun,     Ammo::Heavy,    Rare,   65,  26,   40,  1,       495, 100,  4.8f,  60,  220,    2,     5,    0.08f, 0.4f, 8, 35},
    {"Cavalier",  RocketLauncher, Ammo::Rocket,   Epic,   80,  40,   40,  1,        50,   2,  3.2f,  90,   35,    0.5f,  2,    0.5f, 3,    10, 50},
};

/// Which motions hands have for it.
constexpr int32_t AnimatorLayerOf(EWeaponType type) {
    return type == Pistol ? 2 : type == Shotgun ? 3 : type == Melee ? 4 : 1;
}

struct Blade {
    const char* name;
    Ammo ammo;
    ERarity rarity;
    int32_t power;
    float damage;
    float fromBehind;
    float perMinute;
    float reach;    // metres
    float lifting;  // seconds from the swing to the blow
};

constexpr Blade Blades[] = {
    //                                                   damage behind  rate  reach  lifting
    {"Fist",              Ammo::MeleeLight,  None,    1,  30,    45,    130,  1.6f,  0.15f},
    {"MeleeCombatKnife",  Ammo::MeleeLight,  Common, 20,  55,   160,    120,  1.8f,  0.1f},
    {"MeleeKatana",       Ammo::MeleeMedium, Epic,   35,  80,   160,     85,  2.5f,  0.2f},
    {"MeleeSledgehammer", Ammo::MeleeHeavy,  Rare,   30, 155,   155,     43,  2.3f,  0.45f},
};

/// A part that a weapon can be fitted with. Each takes something for what it gives.
struct Fitting {
    struct Change {
        players::ECharacterParameter parameter;
        float value;
    };
    const char* weapon;
    EAttachmentType type;
    const char* name;
    ERarity rarity;
    Change better;
    Change worse;
};

std::span<const Fitting> Fittings() {
    using enum players::ECharacterParameter;
    using Part = EAttachmentType;
    static constexpr Fitting fittings[] = {
        {"Spearhead",         Part::Muzzle,     "Brake",    Common, {RecoilMult, 0.7f},         {WeaponDistanceMult, 0.9f}},
        {"Spearhead",         Part::Ammunition, "Drum",     Rare,   {WeaponAmmunition, 10},     {ReloadSpeedMult, 0.85f}},
        {"Spearhead",         Part::Optic,      "Holo",     Epic,   {RunAccuracyMult, 1.1f},    {ReloadSpeedMult, 0.95f}},
        {"Spearhead",         Part::Laser,      "Red",      Epic,   {WeaponAccuracyMult, 1.1f}, {CriticalDamageMult, 0.95f}},
        {"FX200",             Part::Ammunition, "Long",     Common, {WeaponAmmunition, 4},      {ReloadSpeedMult, 0.9f}},
        {"FX200",             Part::Laser,      "Red",      Epic,   {WeaponAccuracyMult, 1.1f}, {CriticalDamageMult, 0.95f}},
        {"A45",               Part::Muzzle,     "Long",     Common, {WeaponDistanceMult, 1.25f},{RunAccuracyMult, 0.9f}},
        {"A45",               Part::Optic,      "Holo",     Rare,   {RunAccuracyMult, 1.1f},    {ReloadSpeedMult, 0.95f}},
        {"Strip",             Part::Muzzle,     "Choke",    Common, {WeaponAccuracyMult, 1.2f}, {ReloadSpeedMult, 0.9f}},
        {"Strip",             Part::Stock,      "Padded",   Rare,   {RecoilMult, 0.75f},        {MovementSpeedMult, 0.98f}},
        {"Liberator",         Part::Muzzle,     "Brake",    Common, {RecoilMult, 0.7f},         {WeaponDistanceMult, 0.9f}},
        {"Liberator",         Part::Optic,      "Tactical", Rare,   {ReloadSpeedMult, 1.2f},    {RunAccuracyMult, 0.9f}},
        {"Stinger",           Part::Stock,      "Padded",   Common, {RecoilMult, 0.75f},        {MovementSpeedMult, 0.98f}},
        {"Stinger",           Part::Ammunition, "Drum",     Rare,   {WeaponAmmunition, 15},     {ReloadSpeedMult, 0.8f}},
        {"Stinger",           Part::Laser,      "Red",      Epic,   {WeaponAccuracyMult, 1.1f}, {CriticalDamageMult, 0.95f}},
        {"HeavyRain",         Part::Grip,       "Front",    Common, {RunAccuracyMult, 1.2f},    {ReloadSpeedMult, 0.93f}},
        {"HeavyRain",         Part::Muzzle,     "Brake",    Rare,   {RecoilMult, 0.7f},         {WeaponDistanceMult, 0.9f}},
        {"Cavalier",          Part::Grip,       "Front",    Common, {ReloadSpeedMult, 1.1f},    {MovementSpeedMult, 0.97f}},
        {"Cavalier",          Part::Optic,      "Holo",     Rare,   {RunAccuracyMult, 1.1f},    {ReloadSpeedMult, 0.95f}},
        {"MeleeCombatKnife",  Part::Talisman,   "Tassel",   Common, {MovementSpeedMult, 1.02f}, {DamageMult, 0.96f}},
        {"MeleeCombatKnife",  Part::Blade,      "Serrated", Rare,   {DamageMult, 1.1f},         {MovementSpeedMult, 0.98f}},
        {"MeleeKatana",       Part::Talisman,   "Tassel",   Common, {MovementSpeedMult, 1.02f}, {DamageMult, 0.96f}},
        {"MeleeKatana",       Part::Blade,      "Serrated", Rare,   {DamageMult, 1.08f},        {MovementSpeedMult, 0.98f}},
        {"MeleeSledgehammer", Part::Talisman,   "Tassel",   Common, {MovementSpeedMult, 1.02f}, {DamageMult, 0.96f}},
        {"MeleeSledgehammer", Part::Blade,      "Spiked",   Rare,   {DamageMult, 1.08f},        {MovementSpeedMult, 0.97f}},
    };
    return fittings;
}
// clang-format on

Item MakeItem(const std::string& id, EItemType type, ERarity rarity = Common) {
    return {.Id = ItemId(id), .Rarity = rarity, .Type = type};
}

Item MakeWeapon(const char* name, ERarity rarity, int32_t power) {
    Item item = MakeItem(core::Format("Weapon.{0}", name), EItemType::Weapon, rarity);
    item.Power = power;
    const auto offer = std::ranges::find(WeaponOffers(), item.Id, &WeaponOffer::Id);
    item.Price = offer == WeaponOffers().end() ? WeaponOffer::Given : offer->price; // fists are not sold either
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
                    .PenetrationPower = 1,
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
                    .CriticalQuickAttackDamage = 60,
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
    row.UniversalAmmoCost = std::max(1, 60 / gun.magazine); // a box of 60 fills about one magazine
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
                    .AnimatorLayer = blade.rarity == None ? 0 : AnimatorLayerOf(Melee), // fists
                    .AttackAreaMax = blade.reach,
                    .MeleeApplyDelay = blade.lifting,
                    .QuickAttackDamage = blade.damage,
                    .CriticalQuickAttackDamage = blade.fromBehind}};
    row.Ammunition = blade.ammo;
    row.AimingAssist = {0.5f, 0.8f, 0.7f, 0.6f, 0, 0.7f, 0};
    return row;
}

void AddWeapons(InventoryDatabase& data) {
    const auto add = [&](const auto& weapon) {
        data.Items.push_back(MakeWeapon(weapon.name, weapon.rarity, weapon.power));
        WeaponItem& row = data.Weapons.emplace_back(MakeRow(weapon));
        row.ParentId = data.Items.back().Id;
        row.Rarity = weapon.rarity;
        row.IsEnabled = row.ParentId != ItemsConst::Fist;
        if (!row.IsEnabled) {
            row.Flags = "NonDroppable";
        }
    };
    std::ranges::for_each(Guns, add);
    std::ranges::for_each(Blades, add);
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
    for (const Fitting& fitting : Fittings()) {
        const ItemId weapon(core::Format("Weapon.{0}", fitting.weapon));
        const AttachmentItem usual = CreateDefaultItem(weapon, fitting.type);
        if (std::ranges::count(data.Attachments, usual.AttachmentId, &AttachmentItem::AttachmentId) == 0) {
            data.Attachments.push_back(usual);
        }
        data.Attachments.push_back(
            {.AttachmentId = AttachmentId(core::Format("{0}.{1}.{2}", fitting.weapon, fitting.type, fitting.name)),
             .Template = core::Format("{0}{1}", fitting.name, fitting.type),
             .Type = fitting.type,
             .AttachesTo = weapon,
             .Rarity = fitting.rarity,
             .Parameters = {fitting.better.parameter, fitting.worse.parameter},
             .ParameterValues = {fitting.better.value, fitting.worse.value}});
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
    data.Consumables = {{.ParentId = drop.Id, //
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
    add(ItemsConst::GrenadeExplosive, 145, 6); // the unhurt survive one that goes off at their feet
    add(ItemsConst::DischargeExplosive, 90, 5);
    data.Explosives.back().DamageType = EDamageType::NonBlocking;
    data.Explosives.back().DamageFilter = "Enemies";
    add(ItemsConst::CavalierExplosive, 100, 4.5f);
    add(ItemsConst::BombExplosive, 250, 8);
}

void AddTheRest(InventoryDatabase& data) {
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

} // namespace

InventoryDatabase Arsenal() {
    InventoryDatabase data;
    data.ModelId = "Default";
    AddWeapons(data);
    AddAmmunition(data);
    AddAttachments(data);
    AddConsumables(data);
    AddExplosives(data);
    AddTheRest(data);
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
    return {{{.WeaponId = ItemsConst::Strip, .ReloadingOneShell = 0.45f, .ReloadingStop = 0.4f}}};
}

weapons::WeaponUpgradesDatabaseAsset WeaponUpgrades() {
    constexpr int32_t LeastWorth = 600; // also of a weapon that was free
    weapons::WeaponUpgradesDatabaseAsset asset;
    for (const Item& item : Arsenal().Items) {
        if (item.Type == EItemType::Weapon && item.Id != ItemsConst::Fist) {
            const int32_t worth = std::max(item.Price, LeastWorth);
            asset.Models.push_back({.WeaponId = item.Id.ToText(),
                                    .Price1 = worth / 4,
                                    .Rate1 = 0.04f, // one should feel the first
                                    .Price2 = worth / 2,
                                    .Rate2 = 0.03f,
                                    .Price3 = worth,
                                    .Rate3 = 0.03f,
                                    .Price4 = worth * 2,
                                    .Rate4 = 0.03f,
                                    .Price5 = worth * 4,
                                    .Rate5 = 0.02f});
        }
    }
    return asset;
}

ItemLootTemplatesDatabase LootTemplates() {
    return {{{.Id = ItemsConst::HealthDrop.ToText(), .TemplateName = "Loot"}}}; // the others look the same
}

LootBoxKeysChancesDatabaseAsset KeyChances() {
    using enum ELootBoxKeyConditionType;
    LootBoxKeysChancesDatabaseAsset asset;
    for (const match::OfferedMode& offered : match::GameModeHelper::GetActualModes()) {
        const game::EGameMode mode = offered.Mode;
        if (!offered.IsThere) {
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
