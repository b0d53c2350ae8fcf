#pragma once

#include "core/runtime/SafeEvent.h"
#include "core/tables/Database.h"
#include "inventory/Abilities.h"
#include "inventory/ItemIds.h"

// The levels that the player climbs by the experience of matches.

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

/// What a level is called, what it takes to leave it, and what comes with reaching it.
struct LevelModel {
    int32_t Level = 0;
    ERankName RankName = ERankName::Novice;
    int32_t RankLevel = 0; // within the rank, from 1
    int32_t Exp = 0;       // from here to the next level
    int32_t Cores = 0;
    int32_t BronzeKeys = 0;
    int32_t SilverKeys = 0;
    int32_t GoldKeys = 0;
    std::vector<std::string> Abilities; // that can be used from now on
    std::vector<std::string> Consumables;
    std::vector<std::string> UnlockWeapons; // that can be bought from now on
    std::vector<std::string> RewardWeapons; // that are given
    std::string RewardItem;                 // a trade item
    int32_t RewardItemNumber = 0;

    int32_t RowId() const { return Level; }
};
BOOST_DESCRIBE_STRUCT(LevelModel, (),
                      (Level, RankName, RankLevel, Exp, Cores, BronzeKeys, SilverKeys, GoldKeys, Abilities, Consumables,
                       UnlockWeapons, RewardWeapons, RewardItem, RewardItemNumber))

/// The table of levels, in rising order.
using ILevelModelDatabase = core::IDatabase<int32_t, LevelModel>;

// The first level at which something is unlocked; nothing for what no level unlocks.

std::optional<int32_t> FindUnlockLevel(const ILevelModelDatabase& levels, const inventory::ItemId& weapon);
std::optional<int32_t> FindUnlockLevel(const ILevelModelDatabase& levels, const inventory::AbilityId& ability);
std::optional<int32_t> FindConsumableUnlockLevel(const ILevelModelDatabase& levels,
                                                 const inventory::ItemId& consumable);

struct PlayerLevelData {
    static constexpr const char* StoreKey = "PlayerLevelModel";

    int32_t Level = 1;
    int32_t Exp = 0; // gathered in this level

    bool operator==(const PlayerLevelData&) const = default;
};
BOOST_DESCRIBE_STRUCT(PlayerLevelData, (), (Level, Exp))

class IPlayerLevelController {
public:
    static constexpr int32_t LevelLimit = 50;

    virtual ~IPlayerLevelController() = default;
    /// Whether the level rose. Each new level is rewarded at once. What the last level can't hold is lost.
    virtual bool AddExp(int32_t exp) = 0;
    virtual const PlayerLevelData& Data() const = 0;
    /// The row of the present level.
    virtual const LevelModel& Model() const = 0;

    int32_t Level() const { return Data().Level; }
    int32_t Exp() const { return Data().Exp; }
    /// How much of the way to the next level is done, from 0 to 1.
    float PartOfLevel() const {
        return Model().Exp > 0 ? static_cast<float>(Exp()) / static_cast<float>(Model().Exp) : 0;
    }

    /// The new level, once it is rewarded.
    core::SafeEvent<int32_t> OnLevelUp;
    /// Experience was added. Told after the new level, and also when the level didn't rise.
    core::SafeEvent<> OnExpAdded;
};

} // namespace meta
