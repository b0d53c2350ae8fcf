#pragma once

#include "core/container/Implements.h"
#include "game/modes/GameModes.h"
#include "match/ABTestConfig.h"
#include "meta/levels/Levels.h"
#include "meta/weapons/PlayerWeapons.h"
#include "storage/IDataService.h"
#include "storage/Statistics.h"

// What opens only at some level.

namespace meta {

enum class ELockedContentType {
    GunfightMode = 10,
    SoloDeathmatchMode = 15,
    DominationMode = 20,
    Weapon = 30,
    WeaponSkin = 40,
    CharacterSkin = 50,
    Ability = 60,
    BattleRoyaleMode = 70,
    Consumable = 80
};
BOOST_DESCRIBE_ENUM(ELockedContentType, GunfightMode, SoloDeathmatchMode, DominationMode, Weapon, WeaponSkin,
                    CharacterSkin, Ability, BattleRoyaleMode, Consumable)

bool IsGameMode(ELockedContentType type);
/// "GunfightMode" for Gunfight. Nothing for a mode that has no such name: it is open from the start.
std::optional<ELockedContentType> GetLockedContentType(game::EGameMode mode);

struct LockedContentModel {
    static constexpr std::string_view Required[] = {"ContentType", "UnlockLevel"};

    ELockedContentType ContentType = ELockedContentType::Weapon;
    std::string ItemId; // empty for a mode
    int32_t UnlockLevel = 0;

    bool operator==(const LockedContentModel&) const = default;
};
BOOST_DESCRIBE_STRUCT(LockedContentModel, (), (ContentType, ItemId, UnlockLevel))

/// The record "LockedContent".
struct LockedContentConfig {
    static constexpr const char* ConfigName = "LockedContent";

    std::vector<LockedContentModel> Models;
};
BOOST_DESCRIBE_STRUCT(LockedContentConfig, (), (Models))

struct GameModeLockData {
    const meta::LockedContentModel* LockedContentModel = nullptr; // null for a mode that is never locked
    bool IsLocked = false;
    int32_t MatchesLeft = 0; // until it opens, where that is counted in place of levels
};

class UnlockedContentController final {
public:
    UnlockedContentController(const LockedContentConfig& config, const IPlayerLevelController& level,
                              const ILevelModelDatabase& levels, const IPlayerWeaponsController& weapons,
                              const match::ABTestConfig& tests, const storage::IStatistics& statistics)
        : _config(config),
          _level(level),
          _levels(levels),
          _weapons(weapons),
          _tests(tests.Settings),
          _statistics(statistics) {}

    /// Whether content is locked, by the first row of that type; without one it is open.
    bool ContentIsLocked(ELockedContentType type) const;
    /// The first row of that type; null when there is none.
    const LockedContentModel* GetContentModel(ELockedContentType type) const;
    GameModeLockData GetGameModeData(game::EGameMode mode) const;
    /// The content of these levels and all between, level by level, with what one can wear or use up from then on.
    std::vector<LockedContentModel> GetUnlockedContent(int32_t fromLevel, int32_t toLevel) const;
    /// The unlocked weapons, in the order of the levels.
    std::vector<ItemId> GetUnlockedWeapons() const;
    /// The unlocked weapons that the shop has and the player lacks.
    std::vector<ItemId> GetAvailableToBuyWeapons() const;
    /// Whether content is on sale from its level on, and owned already: what a quest has given, say.
    bool IsOwnedBefore(const LockedContentModel& content) const;

private:
    /// For some groups of players, matches open the gunfight.
    bool IsOpenedByMatches(ELockedContentType type) const {
        return type == ELockedContentType::GunfightMode && _tests.BattlemenuGFBattlesUnlockActive.Value;
    }
    int32_t MatchesLeft() const {
        return std::max(_tests.BattlemenuGFBattlesUnlockAmount.Value - storage::GetPlayerRounds(_statistics), 0);
    }

    const LockedContentConfig& _config;
    const IPlayerLevelController& _level;
    const ILevelModelDatabase& _levels;
    const IPlayerWeaponsController& _weapons;
    const match::ABTestSettings& _tests;
    const storage::IStatistics& _statistics;
};

/// Remembers which unlocked content the player was told of. Who plays for the first time is told nothing.
class NewContent final {
public:
    NewContent(storage::IDataService& store, IPlayerLevelController& level, const UnlockedContentController& content);

    /// The new content, in the order in which to tell it. It comes again until it is told.
    std::vector<LockedContentModel> Get();
    /// Notes that the first `count` pieces of the new content were told.
    void SetShown(size_t count);
    /// The last level whose content the player was told of; the current one for a player who has seen no news yet.
    int32_t ToldLevel() const;

private:
    /// All new content, with what isn't worth a word.
    std::vector<LockedContentModel> GetUnseen();
    void Remember(int32_t level, int32_t beyond);

    storage::IDataService& _store;
    const IPlayerLevelController& _level;
    const UnlockedContentController& _content;
    core::Lifetime _lifetime;
};

} // namespace meta
