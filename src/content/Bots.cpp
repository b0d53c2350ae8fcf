#include "content/Bots.h"

#include "content/GameModes.h"
#include "content/Templates.h"
#include "content/Weapons.h"
#include "inventory/ItemsConst.h"

namespace content {

using namespace inventory::ItemsConst;

static constexpr bots::BotRoundsAvailability Always{.FromStart = true, .ToTheEnd = true};

/// Adds the bots that only appear in the tutorial. They turn and fight on the spot, and hardly ever hit.
static void AddSparringPartners(bots::AiModelDatabaseAssets& assets) {
    assets.Models.push_back({.Id = bots::AiId("Rank 1"),
                             .Properties = {.VisionFovAngle = 140,
                                            .VisionFovDistance = 16,
                                            .Movement = false,
                                            .RotationToTargetSpeed = 120,
                                            .AttackDelay = 1.6f,
                                            .AttackDelayRnd = 0.8f,
                                            .MeleeAttackDelay = 1.2f,
                                            .AimingSenseReaction = 1,
                                            .AimingErrorAngle = 9,
                                            .AimingReaction = 1.2f,
                                            .AimingSpeed = 8,
                                            .ChanceToUseConsumable = 0,
                                            .CanSprint = false}});
    bots::AiGameModeSettings& settings = assets.ModeSettings.emplace_back();
    settings.Id = game::EGameMode::Tutorial;
    settings.BehaviorId = "Guard";
    settings.Skins = {players::SkinId("Ranger"), players::SkinId("Miner"), players::SkinId("Pilot")};
    settings.Bots = {bots::AiId("Rank 1")};
}

/// Adds the beginners of solo deathmatches, who play against everyone. They are recruits who notice enemies later,
/// shoot less often and miss more.
static void AddRookies(bots::AiModelDatabaseAssets& assets) {
    bots::AiModel rookie = *std::ranges::find(assets.Models, bots::AiId("Recruit"), &bots::AiModel::Id);
    rookie.Id = bots::AiId("Rookie");
    rookie.Availability = {.Enemy = Always, .Ally = Always};
    rookie.Properties.AttackDelay = 2.2f;
    rookie.Properties.AimingSenseReaction = 1;
    rookie.Properties.AimingErrorAngle = 10;
    assets.Models.insert(assets.Models.begin(), rookie); // the weakest kind comes first
}

bots::AiModelDatabaseAssets BotModels() {
    const auto before = [](int32_t wins) {
        return bots::BotRoundsAvailability{.AvailableBefore = wins, .FromStart = true};
    };
    const auto from = [](int32_t wins) {
        return bots::BotRoundsAvailability{.AvailableAfter = wins, .ToTheEnd = true};
    };

    constexpr float GrenadeChance = 0.12f; // per attempt; bots try more than once a second
    bots::AiModelDatabaseAssets assets;
    assets.Models = {{.Id = bots::AiId("Recruit"),
                      .Availability = {.Enemy = before(15), .Ally = before(15)},
                      .Properties = {.VisionFovAngle = 80,
                                     .RotationToTargetSpeed = 120,
                                     .AttackDelay = 1.2f,
                                     .AttackDelayRnd = 0.8f,
                                     .AimingSenseReaction = 0.7f,
                                     .AimingErrorAngle = 7,
                                     .AimingReaction = 0.8f,
                                     .AimingSpeed = 10,
                                     .DamageMultiplier = 0.65f,
                                     .PreferredWeaponsList = "Rifles",
                                     .ChanceToUseConsumable = GrenadeChance,
                                     .ArsenalId = bots::BotArsenalId("Recruit")}},
                     {.Id = bots::AiId("Soldier"),
                      .Availability = {.Enemy = Always, .Ally = Always},
                      .Properties = {.VisionFovDistance = 32,
                                     .RotationToTargetSpeed = 180,
                                     .RotationToTargetDelay = 0.4f,
                                     .AttackDelay = 0.8f,
                                     .AttackDelayRnd = 0.6f,
                                     .AimingSenseReaction = 0.45f,
                                     .AimingErrorAngle = 4.5f,
                                     .AimingReaction = 0.5f,
                                     .AimingSpeed = 15,
                                     .DamageMultiplier = 0.8f,
                                     .PreferredWeaponsList = "Rifles",
                                     .ChanceToUseConsumable = GrenadeChance,
                                     .ArsenalId = bots::BotArsenalId("Soldier")}},
                     {.Id = bots::AiId("Corporal"),
                      .Availability = {.Enemy = from(4), .Ally = from(4)},
                      .Properties = {.VisionFovAngle = 95,
                                     .VisionFovDistance = 34,
                                     .RotationToTargetSpeed = 210,
                                     .RotationToTargetDelay = 0.35f,
                                     .AttackDelay = 0.65f,
                                     .AttackDelayRnd = 0.5f,
                                     .AimingSenseReaction = 0.38f,
                                     .AimingErrorAngle = 3.3f,
                                     .AimingReaction = 0.4f,
                                     .AimingSpeed = 18,
                                     .DamageMultiplier = 0.9f,
                                     .PreferredWeaponsList = "Shotguns",
                                     .ChanceToUseConsumable = GrenadeChance,
                                     .ArsenalId = bots::BotArsenalId("Soldier")}},
                     {.Id = bots::AiId("Veteran"),
                      .Availability = {.Enemy = from(5), .Ally = from(5)},
                      .Properties = {.VisionFovAngle = 100,
                                     .VisionFovDistance = 36,
                                     .RotationToTargetSpeed = 240,
                                     .RotationToTargetDelay = 0.3f,
                                     .AttackDelay = 0.5f,
                                     .AttackDelayRnd = 0.4f,
                                     .AimingSenseReaction = 0.3f,
                                     .AimingErrorAngle = 2.2f,
                                     .AimingReaction = 0.3f,
                                     .AimingSpeed = 22,
                                     .StrafeSpeedMultiplier = 0.6f,
                                     .StrafePauseRnd = 1,
                                     .PreferredWeaponsList = "Snipers",
                                     .ChanceToUseConsumable = GrenadeChance,
                                     .ArsenalId = bots::BotArsenalId("Veteran")}},
                     {.Id = bots::AiId("Elite"),
                      .Availability = {.Enemy = from(25), .Ally = from(25)},
                      .Properties = {.VisionFovAngle = 120,
                                     .VisionFovDistance = 40,
                                     .RotationToTargetSpeed = 320,
                                     .RotationToTargetDelay = 0.25f,
                                     .AttackDelay = 0.3f,
                                     .AttackDelayRnd = 0.3f,
                                     .AimingSenseReaction = 0.2f,
                                     .AimingSenseReactionDistancePenalty = 0.02f,
                                     .AimingErrorAngle = 1.6f,
                                     .AimingReaction = 0.15f,
                                     .AimingSpeed = 35,
                                     .StrafeSpeedMultiplier = 0.75f,
                                     .StrafePause = 0.2f,
                                     .StrafePauseRnd = 0.6f,
                                     .PreferredWeaponsList = "Shotguns",
                                     .ChanceToUseConsumable = GrenadeChance,
                                     .ArsenalId = bots::BotArsenalId("Veteran")}}};

    for (const Mode& mode : Modes()) {
        bots::AiGameModeSettings& settings = assets.ModeSettings.emplace_back();
        settings.Id = mode.mode;
        settings.BehaviorId = mode.bots;
        settings.Pace = mode.pace;
        for (const char* skin : Skins) {
            settings.Skins.emplace_back(skin);
        }
        for (const char* kind : mode.botKinds) {
            settings.Bots.emplace_back(kind);
        }
        if (!settings.Bots.empty()) {
            continue;
        }
        for (const bots::AiModel& model : assets.Models) {
            const bool isFrequent = std::ranges::count(mode.frequentBots, model.Id.TextId::ToText()) > 0;
            settings.Bots.insert(settings.Bots.end(), isFrequent ? 2 : 1, model.Id);
        }
    }
    // Groups modes with the same behaviour.
    std::ranges::stable_sort(assets.ModeSettings, {}, &bots::AiGameModeSettings::BehaviorId);
    AddRookies(assets);
    AddSparringPartners(assets);
    return assets;
}

bots::AiPreferredWeaponsDatabaseAssets BotsPreferredWeapons() {
    return {{{"Rifles", {Spearhead, Stinger}}, {"Shotguns", {Strip, HeavyRain}}, {"Snipers", {Liberator}}}};
}

static std::vector<inventory::AbilityId> Ids(std::initializer_list<const char*> names) {
    return {names.begin(), names.end()};
}

static std::vector<inventory::ItemId> WeaponsOf(EBots bots) {
    std::vector<inventory::ItemId> weapons;
    for (const Weapon& weapon : Weapons()) {
        if (std::ranges::count(weapon.bots, bots) > 0) {
            weapons.push_back(weapon.Id());
        }
    }
    return weapons;
}

bots::BotArsenalDatabaseAssets BotArsenals() {
    using bots::BotArsenalId;
    using inventory::ERarity;
    const std::vector<inventory::AbilityId> abilities = Ids({"Hunt", "Shield", "Discharge", "Berserk"});
    return {{{.Id = BotArsenalId("Recruit"),
              .Weapons = WeaponsOf(EBots::Recruit),
              .Abilities = abilities,
              .MinAbilityLevel = 1,
              .MaxAbilityLevel = 1,
              // Each recruit gets one of these at random. Recruits have no armour that a battery could charge, so only
              // about half of them have something useful.
              .Consumables = {Grenade, Battery}},
             {.Id = BotArsenalId("Soldier"),
              .Weapons = WeaponsOf(EBots::Soldier),
              .WeaponsUpgradeLevel = 1,
              .Abilities = abilities,
              .MinAbilityLevel = 1,
              .MaxAbilityLevel = 3,
              .PassiveAbilities = Ids({"Passive.Agility", "Passive.Consistency", "Passive.Durability",
                                       "Passive.Technician", "Passive.IronGrip"}),
              .PassiveAbilitiesLevel = 1,
              .Consumables = {Grenade, Battery},
              .Armors = {Armor},
              .MaxModules = 1,
              .ModulesRarity = ERarity::Common},
             {.Id = BotArsenalId("Veteran"),
              .Weapons = WeaponsOf(EBots::Veteran),
              .WeaponsUpgradeLevel = 3,
              .Abilities = abilities,
              .MinAbilityLevel = 3,
              .MaxAbilityLevel = 6,
              .PassiveAbilities = Ids({"Passive.Assault", "Passive.Blaster", "Passive.Elite", "Passive.Rage",
                                       "Passive.Shadow", "Passive.Sharpshooter", "Passive.Specialization"}),
              .PassiveAbilitiesLevel = 3,
              .Consumables = {Grenade, Battery},
              .Armors = {Armor, inventory::ItemId("Armor.Rare")},
              .MinModules = 1,
              .MaxModules = 3,
              .ModulesRarity = ERarity::Rare}}};
}

bots::AiDynamicDifficultyDatabaseAsset BotDifficulty() {
    const auto step = [](const char* mode, float size) {
        return bots::AiBuffData{.Id = mode,
                                .AimingErrorOffset = 0.1f * size,
                                .AimingSenseReaction = -0.08f * size,
                                .AimingSenseReactionDistancePenalty = -0.08f * size,
                                .MovementSpeed = 0.02f * size,
                                .StrafeSpeed = 0.04f * size,
                                .RotationSpeed = 0.08f * size,
                                .RotationDelay = -0.08f * size,
                                // After six of the largest steps down, recruits deal a third of their usual damage.
                                .Damage = 0.035f * size,
                                .Resistance = -0.025f * size};
    };
    // The difficulty changes in larger steps in solo matches, because there are no teammates to even out the odds.
    return {{step("Deathmatch", 1.5f), step("SoloDeathmatch", 2)}};
}

bots::AiNamesDatabaseAssets BotNames() {
    return {{"Ada",  "Anton", "Ben",   "Boris", "Cleo",  "Dan",   "Dora", "Emil",  "Eve",  "Finn",   "Freya",
             "Gwen", "Hugo",  "Ines",  "Iris",  "Jonas", "Kaya",  "Lena", "Linus", "Mara", "Milo",   "Nora",
             "Otto", "Pia",   "Quinn", "Rosa",  "Sami",  "Tessa", "Theo", "Uma",   "Vera", "Viktor", "Zoe"}};
}

} // namespace content
