#pragma once

#include "bots/AiProperties.h"
#include "core/tables/Database.h"
#include "game/ids/ItemId.h"
#include "game/modes/GameModes.h"
#include "inventory/Abilities.h"
#include "inventory/ItemKinds.h"
#include "players/registry/Players.h"

#include <vector>

// The types of bots that designers define, and their settings.

namespace bots {

/// Identifies an AiModel.
struct AiId : core::TextId<AiId> {
    using TextId::TextId;

    std::string ToText() const { return "Ai[" + TextId::ToText() + "]"; }
};
BOOST_DESCRIBE_STRUCT(AiId, (core::TextId<AiId>), ())

/// How many wins the local player must have for a model to be available.
struct BotRoundsAvailability {
    int32_t AvailableAfter = 0;  // lowest number of the player's wins at which the bot is available
    int32_t AvailableBefore = 0; // the model is only available below this number of wins
    bool FromStart = false;      // ignores AvailableAfter
    bool ToTheEnd = false;       // ignores AvailableBefore

    bool IsAvailable(int32_t wins) const {
        return (FromStart || wins >= AvailableAfter) && (ToTheEnd || wins < AvailableBefore);
    }
};
BOOST_DESCRIBE_STRUCT(BotRoundsAvailability, (), (AvailableAfter, AvailableBefore, FromStart, ToTheEnd))

struct AiAvailability {
    BotRoundsAvailability Enemy;
    BotRoundsAvailability Ally;
};
BOOST_DESCRIBE_STRUCT(AiAvailability, (), (Enemy, Ally))

struct AiModel {
    AiId Id;
    AiAvailability Availability;
    AiProperties Properties;

    const std::string& RowId() const { return Id.TextId::ToText(); }
};
BOOST_DESCRIBE_STRUCT(AiModel, (), (Id, Availability, Properties))

/// Limits how often bots kill in matches with one life per player. They hold back until the next kill is due.
struct AiKillPacing {
    float Seconds = 0;        // how long kills are fully limited, from the start of the match
    float SecondsForEach = 0; // average seconds between two kills
    // Sight, BadlyHurt and Damage are the values for bots that hold back completely:
    float Sight = 0;     // metres within which bots notice other players
    float BadlyHurt = 0; // share of health below which bots leave a player alone
    float Damage = 1;    // multiplier for the damage that bots deal
    // How much bots hold back towards people even when a kill is due, from 0 to 1. Also lowers the damage that bots
    // deal to each other.
    float ForPersons = 0;
};
BOOST_DESCRIBE_STRUCT(AiKillPacing, (), (Seconds, SecondsForEach, Sight, BadlyHurt, Damage, ForPersons))

/// The bots of one game mode.
struct AiGameModeSettings {
    game::EGameMode Id = game::EGameMode::Unknown;
    std::string BehaviorId; // name of the bots' behaviour tree
    std::vector<players::SkinId> Skins;
    std::vector<AiId> Bots;
    AiKillPacing Pace;

    game::EGameMode RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(AiGameModeSettings, (), (Id, BehaviorId, Skins, Bots, Pace))

class IAiModelDatabase {
public:
    virtual ~IAiModelDatabase() = default;
    virtual const std::vector<AiModel>& Models() const = 0;
    /// GetModel and GetGameModeSettings throw if there is no such model or mode.
    virtual const AiModel& GetModel(const AiId& id) const = 0;
    virtual const AiGameModeSettings& GetGameModeSettings(game::EGameMode gameMode) const = 0;
};

class IAiNamesProvider {
public:
    virtual ~IAiNamesProvider() = default;
    /// Returns a nickname for a new bot.
    virtual const std::string& GetName() = 0;
};

struct AiPreferredWeaponsData {
    std::string Id;
    std::vector<game::ItemId> PreferredWeapons;

    const std::string& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(AiPreferredWeaponsData, (), (Id, PreferredWeapons))

using IAiPreferredWeaponsDatabase = core::IDatabase<std::string, AiPreferredWeaponsData>;

/// Items and abilities that bots can have. Models refer to an arsenal by its id.
struct BotArsenalModel {
    BotArsenalId Id;
    std::vector<game::ItemId> Weapons; // without duplicates
    int32_t WeaponsUpgradeLevel = 0;
    std::vector<inventory::AbilityId> Abilities;
    int32_t MinAbilityLevel = 0;
    int32_t MaxAbilityLevel = 0;
    std::vector<inventory::AbilityId> PassiveAbilities;
    int32_t PassiveAbilitiesLevel = 0;
    std::vector<game::ItemId> Consumables;
    std::vector<game::ItemId> Armors;
    int32_t MinModules = 0; // attachments per weapon
    int32_t MaxModules = 0;
    inventory::ERarity ModulesRarity = inventory::ERarity::None;

    const BotArsenalId& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(BotArsenalModel, (),
                      (Id, Weapons, WeaponsUpgradeLevel, Abilities, MinAbilityLevel, MaxAbilityLevel, PassiveAbilities,
                       PassiveAbilitiesLevel, Consumables, Armors, MinModules, MaxModules, ModulesRarity))

class IBotArsenalDatabase {
public:
    virtual ~IBotArsenalDatabase() = default;
    virtual const std::vector<BotArsenalModel>& Models() const = 0;
    virtual bool HasBotArsenal(const BotArsenalId& id) const = 0;
    /// Throws if the id is unknown.
    virtual const BotArsenalModel& GetBotArsenal(const BotArsenalId& id) const = 0;
};

} // namespace bots

template <>
struct std::hash<bots::AiId> : std::hash<core::TextId<bots::AiId>> {};
