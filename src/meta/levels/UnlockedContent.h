#pragma once

#include "core/container/Implements.h"
#include "game/modes/GameModes.h"
#include "match/ABTestConfig.h"
#include "meta/levels/Levels.h"
#include "meta/weapons/PlayerWeapons.h"
#include "storage/IDataService.h"
#include "storage/Statistics.h"

// Content that is locked until the player reaches a level.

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
/// Returns e.g. "GunfightMode" for Gunfight, or nullopt if the mode has no such type and is therefore never locked.
std::optional<ELockedContentType> GetLockedContentType(game::EGameMode mode);

struct LockedContentModel {
    static constexpr std::string_view Required[] = {"ContentType", "UnlockLevel"};

    ELockedContentType ContentType = ELockedContentType::Weapon;
    std::string ItemId; // empty for game modes
    int32_t UnlockLevel = 0;

    bool operator==(const LockedContentModel&) const = default;
};
BOOST_DESCRIBE_STRUCT(LockedContentModel, (), (ContentType, ItemId, UnlockLevel))

/// The config record "LockedContent": the player levels that unlock game modes and items.
struct LockedContentConfig {
    static constexpr const char* ConfigName = "LockedContent";

    std::vector<LockedContentModel> Models;
};
BOOST_DESCRIBE_STRUCT(LockedContentConfig, (), (Models))

struct GameModeLockData {
    const meta::LockedContentModel* LockedContentModel = nullptr; // null for a mode that is never locked
    bool IsLocked = false;
    int32_t MatchesLeft = 0; // until the mode unlocks, if it is unlocked by matches instead of levels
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

    /// Whether this type of content is locked. It unlocks at the level in its first row in the config or, if
    /// IsUnlockedByMatches returns true, after a number of matches. Types without a row are unlocked.
    bool ContentIsLocked(ELockedContentType type) const;
    /// Returns the first row of this type, or null if there is none.
    const LockedContentModel* GetContentModel(ELockedContentType type) const;
    GameModeLockData GetGameModeData(game::EGameMode mode) const;
    /// Returns the content that unlocks at the levels from `fromLevel` to `toLevel`, both included, in order of level.
    std::vector<LockedContentModel> GetUnlockedContent(int32_t fromLevel, int32_t toLevel) const;
    /// Returns the weapons unlocked for purchase, in order of level.
    std::vector<ItemId> GetUnlockedWeapons() const;
    /// Returns the unlocked weapons that are for sale and that the player doesn't own yet.
    std::vector<ItemId> GetAvailableToBuyWeapons() const;
    /// Whether this is a purchasable weapon that the player already owns, e.g. from a quest.
    bool IsAlreadyOwned(const LockedContentModel& content) const;

private:
    /// In some A/B test groups, Gunfight is unlocked by matches played instead of by level.
    bool IsUnlockedByMatches(ELockedContentType type) const {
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

/// Tracks which unlocked content has been announced to the player. On the first start, nothing counts as new.
class NewContent final {
public:
    NewContent(storage::IDataService& store, IPlayerLevelController& level, const UnlockedContentController& content);

    /// Returns the new content in the order in which to announce it. Content stays new until SetShown is called.
    std::vector<LockedContentModel> Get();
    /// Marks the first `count` items of the new content as announced.
    void SetShown(size_t count);
    /// Returns the last level whose content has been announced, or the current level if none has been recorded.
    int32_t ShownLevel() const;

private:
    /// Returns all new content, including weapons that the player already owns.
    std::vector<LockedContentModel> GetUnseen();
    void SaveShown(int32_t level, int32_t itemsAbove);

    storage::IDataService& _store;
    const IPlayerLevelController& _level;
    const UnlockedContentController& _content;
    core::Lifetime _lifetime;
};

} // namespace meta
