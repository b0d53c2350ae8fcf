#include "content/Abilities.h"

#include "inventory/ItemsConst.h"

#include <cmath>

namespace content {

namespace {

using namespace inventory;
using enum players::ECharacterParameter;

/// Abilities and perks, with the player levels that unlock them. Up to level 21, the levels in between unlock weapons
/// (Weapons.cpp) or armour (Shop.h), so that there is always something new.
constexpr Ability All[] = {
    {"Sprint", 1, "run"},
    {"Jetpack", 1, "jetpack"},
    {"Hunt", 2, "eye"},
    {"Passive.Technician", 3, "settings"},
    {"Shield", 4, "shield"},
    {"Passive.Agility", 6, "run"},
    {"Discharge", 8, "bolt"},
    {"Passive.IronGrip", 10, "fist"},
    {"Passive.Durability", 11, "armour"},
    {"Berserk", 13, "fire"},
    {"Passive.Assault", 14, "rifle"},
    {"Passive.Consistency", 16, "time"},
    {"Passive.Scrapper", 17, "knife"},
    {"Passive.Shadow", 19, "eye"},
    {"Passive.Aerodynamics", 23, "boot"},
    {"Passive.Specialization", 24, "star"},
    {"Passive.Blaster", 26, "bomb"},
    {"Passive.Sharpshooter", 29, "crosshair"},
    {"Passive.Rage", 32, "fire"},
    {"Passive.Elite", 36, "medal"},
};

constexpr int32_t Levels = 10;

/// The value of a parameter at the first and last level. Levels in between are interpolated linearly.
struct LevelScaling {
    players::ECharacterParameter parameter;
    float first;
    float last;

    float At(int32_t level) const {
        constexpr float Precision = 1000;
        const float progress = static_cast<float>(level - 1) / static_cast<float>(Levels - 1);
        return std::round((first + (last - first) * progress) * Precision) / Precision;
    }
};
using LevelScalings = std::vector<LevelScaling>;

ABaseAbilityItem Row(const AbilityId& id, int32_t level, const LevelScalings& scalings) {
    ABaseAbilityItem row{.AbilityId = id,
                         .Level = level,
                         .ChoiceChance = 10,
                         .UpgradePrice = level < Levels ? 22 * level * (level + 4) : 0};
    for (const LevelScaling& scaling : scalings) {
        row.Parameters.push_back(scaling.parameter);
        row.ParameterValues.push_back(scaling.At(level));
    }
    return row;
}

// Adds an active ability at each of its levels. `use` holds the properties that are the same at every level, with times
// in seconds.
void AddActive(inventory::SharedData& data, const char* id, const AbilityItem& use, const LevelScalings& scalings) {
    for (int32_t level = 1; level <= Levels; ++level) {
        AbilityItem& item = data.AbilityItemProvider.Items.emplace_back(use);
        static_cast<ABaseAbilityItem&>(item) = Row(AbilityId(id), level, scalings);
    }
}

// Adds a movement ability. It has its own place in the loadout, so it is never chosen as a random active ability.
void AddKinetic(inventory::SharedData& data, const AbilityId& id, const LevelScalings& scalings) {
    AbilityItem& item = data.AbilityItemProvider.Items.emplace_back();
    static_cast<ABaseAbilityItem&>(item) = Row(id, 1, scalings);
    item.ChoiceChance = 0;
    item.UpgradePrice = 0;
}

void AddPerk(inventory::SharedData& data, const char* id, const LevelScalings& scalings) {
    for (int32_t level = 1; level <= Levels; ++level) {
        data.PassiveAbilityItemProvider.Items.push_back({Row(AbilityId(id), level, scalings)});
    }
}

/// Adds a passive ability that players have without choosing it.
void AddHidden(inventory::SharedData& data, const char* id, int32_t level, const LevelScalings& scalings) {
    PassiveAbilityItem& item = data.PassiveAbilityItemProvider.Items.emplace_back();
    static_cast<ABaseAbilityItem&>(item) = Row(AbilityId(id), level, scalings);
    item.ChoiceChance = 0;
    item.UpgradePrice = 0;
    item.IsHidden = true;
}

void AddRecuperation(inventory::SharedData& data, int32_t level, float low, float target, float speed, float wait) {
    AddHidden(data, "Passive.Recuperation", level,
              {{LowHealthLevel, low, low},
               {TargetHealthLevel, target, target},
               {HealthRecoverySpeed, speed, speed},
               {WaitAfterDamageTime, wait, wait}});
}

void AddActiveAbilities(inventory::SharedData& data) {
    AddActive(
        data, "Hunt",
        {.ActionTime = 8, .Cooldown = 12, .CooldownForBots = 15, .ChargeToActivate = 50, .ChargeToActivateForBots = 55},
        {{MovementSpeedMult, 1.2f, 1.4f}});
    AddActive(
        data, "Shield",
        {.ActionTime = 8, .Cooldown = 12, .CooldownForBots = 15, .ChargeToActivate = 45, .ChargeToActivateForBots = 50},
        {{MovementSpeedMult, 0.7f, 0.9f},
         {ResistanceMult, 0.35f, 0.1f}, // share of the damage that gets through
         {ExplosionResistanceMult, 0.5f, 0.2f},
         // The most degrees that the user can turn in one frame; too high to matter in practice.
         {RotationSpeedMult, 240, 330},
         {Angle, 120, 165}});
    AddActive(data, "Discharge",
              // Short, because the user is close to an enemy and needs the weapon again by the time the discharge goes
              // off.
              {.FsmStateTime = 0.3f,
               .PreActionTime = 0.5f,
               .ActionTime = 1,
               .Cooldown = 15,
               .CooldownForBots = 18,
               .ChargeToActivate = 60,
               .ChargeToActivateForBots = 65},
              {{Power, 75, 86}}); // percent of the target's health; armour absorbs part of the damage
    AddActive(
        data, "Berserk",
        {.ActionTime = 8, .Cooldown = 15, .CooldownForBots = 18, .ChargeToActivate = 55, .ChargeToActivateForBots = 60},
        {{ResistanceMult, 1.3f, 1.6f},
         {MovementSpeedMult, 1.2f, 1.35f},
         {ReloadSpeedMult, 1.3f, 1.6f},
         {LowHealthLevel, 0.3f, 0.5f}});
}

/// Adds the grenade as an ability, which only testers have. Players have it as a consumable.
void AddGrenade(inventory::SharedData& data) {
    AddActive(data, ItemsConst::GrenadeAbility.ToText().c_str(),
              {.FsmStateTime = 0.8f,
               .PreActionTime = 0.3f,
               .ActionTime = 0.5f,
               .Cooldown = 1,
               .CooldownForBots = 10,
               .ChargeToActivate = 20,
               .ChargeToActivateForBots = 40},
              {});
    for (AbilityItem& item : data.AbilityItemProvider.Items) {
        item.ChoiceChance = item.AbilityId == ItemsConst::GrenadeAbility ? 0 : item.ChoiceChance;
    }
}

// Factors above 1 increase a value, factors below 1 reduce it. A resistance of 1.2 reduces damage by a fifth.
void AddPerks(inventory::SharedData& data) {
    AddPerk(data, "Passive.Aerodynamics",
            {{ExplosionResistanceMult, 1.15f, 1.4f}, {EnergyResistanceMult, 1.1f, 1.3f}, {ResistanceMult, 1.1f, 1.3f}});
    AddPerk(data, "Passive.Agility",
            {{MovementSpeedMult, 1.03f, 1.1f},
             {RangedPauseAfterFireMult, 0.97f, 0.88f},
             {LowHealthMovementSpeedMult, 1.08f, 1.2f},
             {LowHealthLevel, 0.35f, 0.5f}});
    AddPerk(data, "Passive.Assault",
            {{DropMult, 1.1f, 1.5f}, {ChargePerKillMult, 1.3f, 2.5f}, {ChargePerRespawnMult, 1.1f, 1.5f}});
    AddPerk(data, "Passive.Blaster",
            {{DamageMult, 1.05f, 1.25f}, {HealthRegain, 1.2f, 1.5f}, {AbilityCooldownMult, 0.85f, 0.5f}});
    AddPerk(data, "Passive.Consistency", {{MovementSpeedMult, 1.02f, 1.06f}, {WeaponDistanceMult, 1.05f, 1.25f}});
    AddPerk(data, "Passive.Durability", {{InvulnerabilityTime, 0.5f, 2.3f}, {Health, 8, 26}});
    AddPerk(data, "Passive.Elite",
            {{DamageMult, 1.04f, 1.12f},
             // With less than 1.08, a hit of 14 points wouldn't even do one point less damage.
             {ResistanceMult, 1.08f, 1.16f},
             {LowHealthLevel, 0.8f, 0.6f},
             {HealEfficiencyMult, 1.1f, 1.5f}});
    AddPerk(data, "Passive.IronGrip", {{RecoilMult, 0.9f, 0.6f}, {MeleePauseAfterFireMult, 0.95f, 0.75f}});
    AddPerk(data, "Passive.Rage",
            {{DamageMult, 0.2f, 0.5f}, // largest increase in damage, as a share; reached as health approaches 0
             {LowHealthLevel, 0.3f, 0.3f},
             {IncomingDamageMult, 1.15f, 1.05f},
             {HandledDamagePerChargeMult, 0.9f, 0.6f},
             {InflictedDamagePerChargeMult, 0.9f, 0.6f}});
    AddPerk(
        data, "Passive.Scrapper",
        {{ContextDamageMult, 1.15f, 1.5f}, {MeleeMovementSpeedMult, 1.08f, 1.2f}, {ContactResistanceMult, 1.1f, 1.4f}});
    AddPerk(data, "Passive.Shadow",
            {{StepsVolumeMult, 0.7f, 0.2f},
             {StepsDistanceMult, 0.8f, 0.4f},
             {MeleeAttackSoundVolumeMult, 0.7f, 0.2f},
             {MovementSpeedMult, 1.01f, 1.05f}});
    AddPerk(data, "Passive.Sharpshooter",
            {{WeaponDistanceMult, 1.1f, 1.3f},
             {IncomingDamageMult, 1.15f, 1.1f},
             {Range, 8, 5.3f},           // metres within which enemies deal more damage
             {DamageMult, 0.2f, 0.6f}}); // extra damage that the player deals, in percent per metre of distance
    AddPerk(data, "Passive.Specialization",
            {{DamageMult, 1.02f, 1.08f}, {EfficiencyMult, 1.02f, 1.1f}, {ChargePerSecondMult, 1.2f, 2}});
    AddPerk(data, "Passive.Technician", {{ReloadSpeedMult, 1.1f, 1.4f}});
}

} // namespace

std::span<const Ability> Abilities() {
    return All;
}

inventory::SharedData SharedData() {
    inventory::SharedData data;
    AddActiveAbilities(data);
    AddKinetic(data, ItemsConst::JetpackAbility, {{StaminaCost, 16, 16}}); // lasts about six seconds with full stamina
    AddKinetic(data, ItemsConst::SprintAbility, {{MovementSpeedMult, 1.25f, 1.25f}});
    AddGrenade(data);
    AddPerks(data);
    AddHidden(data, "Passive.InvulnerabilityOnSpawn", 1, {{InvulnerabilityTime, 2, 2}});
    AddRecuperation(data, 1, 0.35f, 0.35f, 8, 5);
    AddRecuperation(data, 2, 0.6f, 0.6f, 6, 5);
    AddRecuperation(data, 3, 0.4f, 0.5f, 10, 4);
    AddRecuperation(data, 4, 0.8f, 0.8f, 8, 4);
    return data;
}

} // namespace content
