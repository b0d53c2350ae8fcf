#pragma once

#include "core/config/JsonRange.h"
#include "core/random/RandomProvider.h"
#include "core/tables/Database.h"
#include "meta/Stored.h"
#include "meta/rewards/AccumulativeReward.h"
#include "meta/rewards/RewardController.h"
#include "reports/Analytics.h"
#include "storage/Statistics.h"

#include <array>

// Loot boxes are bought with keys, and each contains three rewards. Bad luck improves the chances for the next boxes.

namespace meta {

enum class EColumnType { Left, Center, Right };
BOOST_DESCRIBE_ENUM(EColumnType, Left, Center, Right)

/// A possible reward in one column of a box.
struct LootBoxItemModel {
    static constexpr std::string_view Required[] = {"ColumnType", "Chance", "RewardType", "Amount"};
    static constexpr core::JsonRange Ranges[] = {{"Amount", 1, 1'000'000}};

    ELootBoxType LootBoxType = ELootBoxType::Bronze;
    EColumnType ColumnType = EColumnType::Left;
    float Chance = 0; // weight relative to the other rewards in the same column of the box
    // Added to Chance for each common reward that this column of the box has given since its last epic or better one.
    float Shift = 0;
    ERarity Rarity = ERarity::None; // None: the item's own rarity
    ERewardType RewardType = ERewardType::Cores;
    std::string ItemId;
    int32_t Amount = 1;
    bool IsVisibleReward = false; // shown before the player buys the box
};
BOOST_DESCRIBE_STRUCT(LootBoxItemModel, (),
                      (LootBoxType, ColumnType, Chance, Shift, Rarity, RewardType, ItemId, Amount, IsVisibleReward))

struct LootBoxModel {
    static constexpr std::string_view Required[] = {"LootBoxType", "Price"};

    ELootBoxType LootBoxType = ELootBoxType::Bronze;
    int32_t Price = 0; // in keys of the same tier
    ECurrencyType PriceType = ECurrencyType::BronzeKey;
    int32_t Credits = 0; // towards the daily bonus for opening boxes
    std::vector<LootBoxItemModel> Items;

    ELootBoxType RowId() const { return LootBoxType; }
};
BOOST_DESCRIBE_STRUCT(LootBoxModel, (), (LootBoxType, Price, PriceType, Credits, Items))

/// The config record "LootBoxes": the price and the possible rewards of each type of box.
struct LootBoxesDatabaseAsset {
    static constexpr const char* ConfigName = "LootBoxes";

    std::vector<LootBoxModel> Models;
};
BOOST_DESCRIBE_STRUCT(LootBoxesDatabaseAsset, (), (Models))

using ILootBoxModelDatabase = core::IDatabase<ELootBoxType, LootBoxModel>;

/// The table of loot boxes. Leaves out rewards that can't be given. Throws if a column has no possible reward or a box
/// type is missing.
class LootBoxModelDatabase final : public core::Extends<core::ADatabase<ELootBoxType, LootBoxModel>> {
public:
    LootBoxModelDatabase(const LootBoxesDatabaseAsset& asset, const IRewardController& rewards);
};

struct LootBoxReward {
    std::string ItemId;
    int32_t Amount = 0;
    ERewardType RewardType = ERewardType::Cores;
    ERarity Rarity = ERarity::Common;
    EColumnType ColumnType = EColumnType::Left;
    float Chance = 0; // the reward's weight in the draw
    std::optional<CompensationModel> Compensation;

    bool IsDuplicate() const { return Compensation.has_value(); }
    std::string ToText() const;
};

/// The rewards in one box, in this order: left, right, centre.
using LootBoxRewards = std::array<LootBoxReward, 3>;

/// The number of common rewards that a column of a loot box has given since its last epic or better one.
struct LootBoxColumnData {
    ELootBoxType LootBoxType = ELootBoxType::Bronze;
    EColumnType ColumnType = EColumnType::Left;
    int32_t ShiftsAmount = 0;
};
BOOST_DESCRIBE_STRUCT(LootBoxColumnData, (), (LootBoxType, ColumnType, ShiftsAmount))

struct PlayerLootBoxProgressData {
    static constexpr const char* StoreKey = "LootBoxProgressStorage";

    std::vector<LootBoxColumnData> Datas;
};
BOOST_DESCRIBE_STRUCT(PlayerLootBoxProgressData, (), (Datas))

/// Picks the contents of loot boxes, and keeps track of bad luck.
class LootBoxRewardCalculator final {
public:
    LootBoxRewardCalculator(Stored<PlayerLootBoxProgressData>& progress, const ILootBoxModelDatabase& boxes,
                            const RarityHelper& rarities)
        : _progress(progress), _boxes(boxes), _rarities(rarities) {}

    /// Picks the contents of a box. Neither gives them to the player nor updates the chances.
    LootBoxRewards GetLootBoxRewards(ELootBoxType type) const;
    /// Updates the chances for the next box: a common reward makes rarer ones more likely in the same column, and an
    /// epic or better one resets the column's chances.
    void UpdateChances(ELootBoxType type, const LootBoxRewards& rewards);
    int32_t GetShiftsAmount(ELootBoxType type, EColumnType column) const;
    /// Returns the column's possible rewards, each with its current chance in percent.
    std::vector<LootBoxItemModel> GetChances(ELootBoxType type, EColumnType column) const;

private:
    /// Returns the column's possible rewards with their current weights.
    std::vector<LootBoxItemModel> GetCandidates(const LootBoxModel& box, EColumnType column) const;
    LootBoxReward GetReward(const LootBoxModel& box, EColumnType column) const;

    Stored<PlayerLootBoxProgressData>& _progress;
    const ILootBoxModelDatabase& _boxes;
    const RarityHelper& _rarities;
};

class ILootBoxController {
public:
    virtual ~ILootBoxController() = default;
    virtual bool CanOpenLootBox(ELootBoxType type) const = 0;
    /// Opens a box and gives the player its contents. Returns nullopt if the player has no such box.
    virtual std::optional<LootBoxRewards> OpenLootBox(ELootBoxType type) = 0;
    virtual bool CanBuyLootBox(ELootBoxType type) const = 0;
    virtual bool TryBuyLootBox(ELootBoxType type) = 0;
    virtual int32_t CanBuyAmount(ELootBoxType type) const = 0;
    /// Returns the total number of boxes that the player owns or has enough keys to buy.
    virtual int32_t GetTotalLootBoxesAmount() const = 0;

    core::SafeEvent<ELootBoxType, const LootBoxRewards&> OnOpenLootBox;
};

class LootBoxController final : public core::Implements<ILootBoxController> {
public:
    LootBoxController(LootBoxRewardCalculator& calculator, IRewardController& rewards, IInventory& inventory,
                      IAccumulativeRewardController& credits, const ILootBoxModelDatabase& boxes)
        : _calculator(calculator), _rewards(rewards), _inventory(inventory), _credits(credits), _boxes(boxes) {}

    bool CanOpenLootBox(ELootBoxType type) const override;
    std::optional<LootBoxRewards> OpenLootBox(ELootBoxType type) override;
    bool CanBuyLootBox(ELootBoxType type) const override { return CanBuyAmount(type) > 0; }
    bool TryBuyLootBox(ELootBoxType type) override;
    int32_t CanBuyAmount(ELootBoxType type) const override;
    int32_t GetTotalLootBoxesAmount() const override;

private:
    LootBoxRewardCalculator& _calculator;
    IRewardController& _rewards;
    IInventory& _inventory;
    IAccumulativeRewardController& _credits;
    const ILootBoxModelDatabase& _boxes;
};

/// Sends an analytics event for each reward from an opened box.
class LootBoxAnalyticsController final {
public:
    LootBoxAnalyticsController(ILootBoxController& boxes, reports::IAnalytics& analytics,
                               storage::IStatistics& statistics);

private:
    void Send(ELootBoxType type, const LootBoxRewards& rewards);

    reports::IAnalytics& _analytics;
    storage::IStatistics& _statistics;
    core::Lifetime _subscription;
};

} // namespace meta
