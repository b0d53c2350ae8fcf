#pragma once

#include "core/runtime/SafeEvent.h"
#include "core/tables/Database.h"
#include "inventory/Abilities.h"
#include "inventory/ItemIds.h"

// The player's levels, which are reached by earning EXP in matches.

namespace meta {

enum class ERankName {
    Novice = 10,
    Private = 20,
    Corporal = 30,
    Sergeant = 40,
    SLieutenant = 50,
    FLieutenant = 60,
    Colonel = 70,
    BrGeneral = 80,
    MrGeneral = 90,
    LtGeneral = 100,
    General = 110
};
BOOST_DESCRIBE_ENUM(ERankName, Novice, Private, Corporal, Sergeant, SLieutenant, FLieutenant, Colonel, BrGeneral,
                    MrGeneral, LtGeneral, General)

/// A level's name, the EXP needed to complete it, and the rewards for reaching it.
struct LevelModel {
    int32_t Level = 0;
    ERankName RankName = ERankName::Novice;
    int32_t RankLevel = 0; // within the rank, from 1
    int32_t Exp = 0;       // needed to reach the next level
    int32_t Cores = 0;
    int32_t BronzeKeys = 0;
    int32_t SilverKeys = 0;
    int32_t GoldKeys = 0;
    std::vector<std::string> Abilities; // unlocked at this level
    std::vector<std::string> Consumables;
    std::vector<std::string> UnlockWeapons; // can be bought from this level on
    std::vector<std::string> RewardWeapons; // granted at this level
    std::string RewardItem;                 // trade item id
    int32_t RewardItemNumber = 0;

    int32_t RowId() const { return Level; }
};
BOOST_DESCRIBE_STRUCT(LevelModel, (),
                      (Level, RankName, RankLevel, Exp, Cores, BronzeKeys, SilverKeys, GoldKeys, Abilities, Consumables,
                       UnlockWeapons, RewardWeapons, RewardItem, RewardItemNumber))

/// The table of levels, in ascending order.
using ILevelModelDatabase = core::IDatabase<int32_t, LevelModel>;

// Each returns the first level that unlocks the item, or nullopt if no level does.

std::optional<int32_t> FindUnlockLevel(const ILevelModelDatabase& levels, const inventory::ItemId& weapon);
std::optional<int32_t> FindUnlockLevel(const ILevelModelDatabase& levels, const inventory::AbilityId& ability);
std::optional<int32_t> FindConsumableUnlockLevel(const ILevelModelDatabase& levels,
                                                 const inventory::ItemId& consumable);

struct PlayerLevelData {
    static constexpr const char* StoreKey = "PlayerLevelModel";

    int32_t Level = 1;
    int32_t Exp = 0; // earned since reaching this level

    bool operator==(const PlayerLevelData&) const = default;
};
BOOST_DESCRIBE_STRUCT(PlayerLevelData, (), (Level, Exp))

class IPlayerLevelController {
public:
    static constexpr int32_t LevelLimit = 50;

    virtual ~IPlayerLevelController() = default;
    /// Adds EXP and returns whether the level rose. Rewards for each new level are granted immediately. EXP beyond the
    /// last level is lost.
    virtual bool AddExp(int32_t exp) = 0;
    virtual const PlayerLevelData& Data() const = 0;
    /// Returns the current level's row in the table.
    virtual const LevelModel& Model() const = 0;

    int32_t Level() const { return Data().Level; }
    int32_t Exp() const { return Data().Exp; }
    /// Returns the progress towards the next level, from 0 to 1.
    float PartOfLevel() const {
        return Model().Exp > 0 ? static_cast<float>(Exp()) / static_cast<float>(Model().Exp) : 0;
    }

    /// Raised with the new level after its rewards have been granted.
    core::SafeEvent<int32_t> OnLevelUp;
    /// Raised after EXP has been added, whether or not the level rose. Comes after OnLevelUp.
    core::SafeEvent<> OnExpAdded;
};

} // namespace meta
