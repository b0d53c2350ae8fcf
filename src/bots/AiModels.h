#pragma once

#include "bots/AiProperties.h"
#include "core/tables/Database.h"
#include "game/ids/ItemId.h"
#include "game/modes/GameModes.h"
#include "inventory/Abilities.h"
#include "inventory/ItemKinds.h"
#include "players/registry/Players.h"

#include <vector>

// The designers' kinds of bots, and which of them plays what.

namespace bots {

/// Names an AiModel.
struct AiId : core::TextId<AiId> {
    using TextId::TextId;

    std::string ToText() const { return "Ai[" + TextId::ToText() + "]"; }
};
BOOST_DESCRIBE_STRUCT(AiId, (core::TextId<AiId>), ())

/// For how many wins of the local player a model may be drawn.
struct BotRoundsAvailability {
    int32_t AvailableAfter = 0;  // the first count
    int32_t AvailableBefore = 0; // the first count after the last
    bool FromStart = false;      // AvailableAfter says nothing
    bool ToTheEnd = false;       // AvailableBefore says nothing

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

/// How fast bots may kill in a match where each has one life. While they have killed more than there was time for, they
/// hold back.
struct AiKillPacing {
    float Seconds = 0;        // from the start, for which they heed it
    float SecondsForEach = 0; // from one whom they kill to the next
    // The values of bots that hold back as far as they can:
    float Sight = 0;      // metres from which they notice others
    float BadlyHurt = 0;  // the part of the health below which they leave somebody alone
    float Damage = 1;     // what is left of theirs
    float ForPersons = 0; // how far they do so with persons at any time, from 0 to 1
};
BOOST_DESCRIBE_STRUCT(AiKillPacing, (), (Seconds, SecondsForEach, Sight, BadlyHurt, Damage, ForPersons))

/// The bots of one game mode.
struct AiGameModeSettings {
    game::EGameMode Id = game::EGameMode::Unknown;
    std::string BehaviorId; // the name of their behaviour tree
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
    /// An unknown id, or mode, is an error.
    virtual const AiModel& GetModel(const AiId& id) const = 0;
    virtual const AiGameModeSettings& GetGameModeSettings(game::EGameMode gameMode) const = 0;
};

class IAiNamesProvider {
public:
    virtual ~IAiNamesProvider() = default;
    /// A nickname for a new bot.
    virtual const std::string& GetName() = 0;
};

struct AiPreferredWeaponsData {
    std::string Id;
    std::vector<game::ItemId> PreferredWeapons;

    const std::string& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(AiPreferredWeaponsData, (), (Id, PreferredWeapons))

using IAiPreferredWeaponsDatabase = core::IDatabase<std::string, AiPreferredWeaponsData>;

/// What the bots of some models may bring into a match.
struct BotArsenalModel {
    BotArsenalId Id;
    std::vector<game::ItemId> Weapons; // no weapon twice
    int32_t WeaponsUpgradeLevel = 0;
    std::vector<inventory::AbilityId> Abilities;
    int32_t MinAbilityLevel = 0;
    int32_t MaxAbilityLevel = 0;
    std::vector<inventory::AbilityId> PassiveAbilities;
    int32_t PassiveAbilitiesLevel = 0;
    std::vector<game::ItemId> Consumables;
    std::vector<game::ItemId> Armors;
    int32_t MinModules = 0; // attachments of each weapon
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
    /// An unknown id is an error.
    virtual const BotArsenalModel& GetBotArsenal(const BotArsenalId& id) const = 0;
};

} // namespace bots

template <>
struct std::hash<bots::AiId> : std::hash<core::TextId<bots::AiId>> {};
