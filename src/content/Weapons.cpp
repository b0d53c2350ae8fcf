#include "content/Weapons.h"

#include <algorithm>

namespace content {

using enum inventory::ERarity;

// The weapons. fracas-content prints how long each of them takes to kill.
const std::vector<Weapon>& Weapons() {
    using enum inventory::EWeaponType;
    using enum players::ECharacterParameter;
    using enum EBots;
    using Ammo = inventory::EWeaponAmmunition;
    using Part = inventory::EAttachmentType;
    // clang-format off
    static const std::vector<Weapon> weapons{
        {.name = "Spearhead", .rarity = Common, .price = 0, .level = 1,
         .power = 60, .bots = {Recruit, Soldier, Veteran},
         .shot = {"Rifle", 80}, .reloading = "ReloadRifle",
         .stats = Gun{.type = Rifle, .ammo = Ammo::Light,
                      .damage = 21, .head = 36, .perMinute = 600,
                      .magazine = 30, .reload = 2.2f,
                      .range = 70, .speed = 880, .from = 8, .to = 40,
                      .standing = 1, .running = 2.5f, .kick = 0.08f, .climb = 0.5f},
         .parts = {{Part::Muzzle, "Brake", Common, {RecoilMult, 0.7f}, {WeaponDistanceMult, 0.9f}},
                   {Part::Ammunition, "Drum", Rare, {WeaponAmmunition, 10}, {ReloadSpeedMult, 0.85f}},
                   {Part::Optic, "Holo", Epic, {RunAccuracyMult, 1.1f}, {ReloadSpeedMult, 0.95f}},
                   {Part::Laser, "Red", Epic, {WeaponAccuracyMult, 1.1f}, {CriticalDamageMult, 0.95f}}}},
        {.name = "Stinger", .rarity = Common, .price = 700, .level = 5,
         .power = 55, .bots = {Recruit, Soldier, Veteran},
         .shot = {"SubmachineGun", 65}, .reloading = "ReloadSubmachineGun",
         .stats = Gun{.type = SubmachineGun, .ammo = Ammo::Light,
                      .damage = 17, .head = 26, .perMinute = 900,
                      .magazine = 35, .reload = 1.8f,
                      .range = 30, .speed = 720, .from = 0, .to = 15,
                      .standing = 0.8f, .running = 2.4f, .kick = 0.12f, .climb = 0.4f},
         .parts = {{Part::Stock, "Padded", Common, {RecoilMult, 0.75f}, {MovementSpeedMult, 0.98f}},
                   {Part::Ammunition, "Drum", Rare, {WeaponAmmunition, 15}, {ReloadSpeedMult, 0.8f}},
                   {Part::Laser, "Red", Epic, {WeaponAccuracyMult, 1.1f}, {CriticalDamageMult, 0.95f}}}},
        {.name = "Strip", .rarity = Common, .price = 1000, .level = 7,
         .power = 50, .bots = {Recruit, Soldier, Veteran},
         .shot = {"Shotgun", 80}, .reloading = "ShellOpen",
         .stats = Gun{.type = Shotgun, .ammo = Ammo::Fraction,
                      .damage = 14, .head = 20, .bullets = 8, .perMinute = 100,
                      .magazine = 6, .reload = 0.5f, .secondsPerShell = 0.45f, .closing = 0.4f,
                      .range = 18, .speed = 600, .from = 0, .to = 8,
                      .standing = 2.6f, .running = 4, .kick = 0.1f, .climb = 3},
         .parts = {{Part::Muzzle, "Choke", Common, {WeaponAccuracyMult, 1.2f}, {ReloadSpeedMult, 0.9f}},
                   {Part::Stock, "Padded", Rare, {RecoilMult, 0.75f}, {MovementSpeedMult, 0.98f}}}},
        {.name = "Liberator", .rarity = Epic, .price = 1100, .level = 18,
         .power = 75, .bots = {Soldier, Veteran},
         .shot = {"SniperRifle", 110}, .reloading = "ReloadSniperRifle",
         .stats = Gun{.type = SniperRifle, .ammo = Ammo::Heavy,
                      .damage = 130, .head = 250, .perMinute = 55,
                      .magazine = 5, .reload = 2.8f,
                      .range = 150, .speed = 1600, .from = 12, .to = 90,
                      .standing = 3, .running = 6, .kick = 0.2f, .climb = 4},
         .parts = {{Part::Muzzle, "Brake", Common, {RecoilMult, 0.7f}, {WeaponDistanceMult, 0.9f}},
                   {Part::Optic, "Tactical", Rare, {ReloadSpeedMult, 1.2f}, {RunAccuracyMult, 0.9f}}}},
        {.name = "HeavyRain", .rarity = Rare, .price = 900, .level = 12,
         .power = 65, .bots = {Soldier, Veteran},
         .shot = {"MachineGun", 85}, .reloading = "ReloadMachineGun",
         .stats = Gun{.type = MachineGun, .ammo = Ammo::Heavy,
                      .damage = 26, .head = 40, .perMinute = 495,
                      .magazine = 100, .reload = 4.8f,
                      .range = 60, .speed = 880, .from = 8, .to = 35,
                      .standing = 1.8f, .running = 4.5f, .kick = 0.04f, .climb = 0.4f},
         .parts = {{Part::Grip, "Front", Common, {RunAccuracyMult, 1.2f}, {ReloadSpeedMult, 0.93f}},
                   {Part::Muzzle, "Brake", Rare, {RecoilMult, 0.7f}, {WeaponDistanceMult, 0.9f}}}},
        {.name = "Cavalier", .rarity = Epic, .price = 1400, .level = 21,
         .power = 80, .bots = {Veteran},
         .shot = {"RocketLauncher", 80}, .reloading = "ReloadRocketLauncher",
         .stats = Gun{.type = RocketLauncher, .ammo = Ammo::Rocket,
                      .damage = 65, .head = 65, .perMinute = 50,
                      .magazine = 4, .reload = 2.4f,
                      .range = 90, .speed = 35, .from = 10, .to = 50,
                      .standing = 0.5f, .running = 2, .kick = 0.5f, .climb = 3},
         .parts = {{Part::Grip, "Front", Common, {ReloadSpeedMult, 1.1f}, {MovementSpeedMult, 0.97f}},
                   {Part::Optic, "Holo", Rare, {RunAccuracyMult, 1.1f}, {ReloadSpeedMult, 0.95f}}}},
        // The rewards of the first quests help to pay for this weapon, and one of those quests asks players to buy a
        // weapon.
        {.name = "A45", .rarity = Rare, .price = 250, .level = 2, .icon = "revolver",
         .power = 45, .bots = {Recruit, Soldier, Veteran},
         .shot = {"HeavyPistol", 75}, .reloading = "ReloadHeavyPistol",
         .stats = Gun{.type = Pistol, .ammo = Ammo::Heavy,
                      .damage = 48, .head = 96, .perMinute = 190,
                      .magazine = 7, .reload = 1.8f,
                      .range = 45, .speed = 800, .from = 5, .to = 30,
                      .standing = 0.6f, .running = 2, .kick = 0.5f, .climb = 2},
         .parts = {{Part::Muzzle, "Long", Common, {WeaponDistanceMult, 1.25f}, {RunAccuracyMult, 0.9f}},
                   {Part::Optic, "Holo", Rare, {RunAccuracyMult, 1.1f}, {ReloadSpeedMult, 0.95f}}}},
        {.name = "FX200", .rarity = Common, .price = 0, .level = 1,
         .power = 30, .bots = {Recruit, Soldier},
         .shot = {"Pistol", 65}, .reloading = "ReloadPistol",
         .stats = Gun{.type = Pistol, .ammo = Ammo::Light,
                      .damage = 27, .head = 48, .perMinute = 330,
                      .magazine = 12, .reload = 1.4f,
                      .range = 35, .speed = 720, .from = 3, .to = 20,
                      .standing = 0.6f, .running = 1.5f, .kick = 0.2f, .climb = 0.8f},
         .parts = {{Part::Ammunition, "Long", Common, {WeaponAmmunition, 4}, {ReloadSpeedMult, 0.9f}},
                   {Part::Laser, "Red", Epic, {WeaponAccuracyMult, 1.1f}, {CriticalDamageMult, 0.95f}}}},
        {.name = "Fist", .icon = "fist",
         .power = 1,
         .shot = {"Fists", 15},
         .stats = Blade{.ammo = Ammo::MeleeLight, .damage = 30, .fromBehind = 45, .perMinute = 130,
                        .reach = 1.6f, .windUp = 0.15f}},
        {.name = "MeleeCombatKnife", .rarity = Common, .price = Weapon::RewardOnly, .level = 2,
         .power = 20, .bots = {Soldier},
         .shot = {"Blade", 15},
         .stats = Blade{.ammo = Ammo::MeleeLight, .damage = 55, .fromBehind = 160, .perMinute = 120,
                        .reach = 1.8f, .windUp = 0.1f},
         .parts = {{Part::Talisman, "Tassel", Common, {MovementSpeedMult, 1.02f}, {DamageMult, 0.96f}},
                   {Part::Blade, "Serrated", Rare, {DamageMult, 1.1f}, {MovementSpeedMult, 0.98f}}}},
        {.name = "MeleeKatana", .rarity = Rare, .price = 600, .level = 9, .icon = "katana",
         .power = 30, .bots = {Veteran},
         .shot = {"Blade", 18},
         .stats = Blade{.ammo = Ammo::MeleeMedium, .damage = 73, .fromBehind = 170, .perMinute = 115,
                        .reach = 2.5f, .windUp = 0.2f},
         .parts = {{Part::Talisman, "Tassel", Common, {MovementSpeedMult, 1.02f}, {DamageMult, 0.96f}},
                   {Part::Blade, "Serrated", Rare, {DamageMult, 1.08f}, {MovementSpeedMult, 0.98f}}}},
        {.name = "MeleeSledgehammer", .rarity = Epic, .price = 800, .level = 15, .icon = "hammer",
         .power = 35, .bots = {Veteran},
         .shot = {"Hammer", 18},
         .stats = Blade{.ammo = Ammo::MeleeHeavy, .damage = 110, .fromBehind = 110, .perMinute = 62,
                        .reach = 2.3f, .windUp = 0.45f},
         .parts = {{Part::Talisman, "Tassel", Common, {MovementSpeedMult, 1.02f}, {DamageMult, 0.96f}},
                   {Part::Blade, "Spiked", Rare, {DamageMult, 1.08f}, {MovementSpeedMult, 0.97f}}}},
    };
    // clang-format on
    return weapons;
}

const Weapon& WeaponOf(const inventory::ItemId& id) {
    return *std::ranges::find(Weapons(), id, &Weapon::Id);
}

} // namespace content
