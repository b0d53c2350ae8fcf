#pragma once

#include "core/random/RandomProvider.h"
#include "core/tables/Database.h"
#include "meta/Stored.h"
#include "meta/rewards/AccumulativeReward.h"
#include "meta/rewards/RewardController.h"
#include "reports/Analytics.h"
#include "storage/Statistics.h"

#include <array>

// Boxes are bought with keys, and each gives three rewards. Bad luck raises the next chances.

namespace meta {

enum class EColumnType { Left, Center, Right };
BOOST_DESCRIBE_ENUM(EColumnType, Left, Center, Right)

/// A reward that one column of a box may give.
struct LootBoxItemModel {
    static constexpr std::string_view Required[] = {"ColumnType", "Chance", "RewardType", "Amount"};

    ELootBoxType LootBoxType = ELootBoxType::Bronze;
    EColumnType ColumnType = EColumnType::Left;
    float Chance = 0;               // beside the chances of the column's other rewards
    float Shift = 0;                // that is added for each common reward in a row before
    ERarity Rarity = ERarity::None; // None: that of the item
    ERewardType RewardType = ERewardType::Cores;
    std::string ItemId;
    int32_t Amount = 1;
    bool IsVisibleReward = false; // is shown before one buys the box
};
BOOST_DESCRIBE_STRUCT(LootBoxItemModel, (),
                      (LootBoxType, ColumnType, Chance, Shift, Rarity, RewardType, ItemId, Amount, IsVisibleReward))

struct LootBoxModel {
    static constexpr std::string_view Required[] = {"LootBoxType", "Price"};

    ELootBoxType LootBoxType = ELootBoxType::Bronze;
    int32_t Price = 0; // in keys of its kind
    ECurrencyType PriceType = ECurrencyType::BronzeKey;
    int32_t Credits = 0; // that it adds to the day's
    std::vector<LootBoxItemModel> Items;

    ELootBoxType RowId() const { return LootBoxType; }
};
BOOST_DESCRIBE_STRUCT(LootBoxModel, (), (LootBoxType, Price, PriceType, Credits, Items))

/// The record "LootBoxes".
struct LootBoxesDatabaseAsset {
    static constexpr const char* ConfigName = "LootBoxes";

    std::vector<LootBoxModel> Models;
};
BOOST_DESCRIBE_STRUCT(LootBoxesDatabaseAsset, (), (Models))

using ILootBoxModelDatabase = core::IDatabase<ELootBoxType, LootBoxModel>;

/// What nobody can be given is left out. A column that may be empty is an error.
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
    float Chance = 0; // that it had
    std::optional<CompensationModel> Compensation;

    bool IsDuplicate() const { return Compensation.has_value(); }
    std::string ToText() const;
};

/// Left, right, center.
using LootBoxRewards = std::array<LootBoxReward, 3>;

/// How often in a row a column gave something common.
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

/// Draws what a box gives.
class LootBoxRewardCalculator final {
public:
    LootBoxRewardCalculator(Stored<PlayerLootBoxProgressData>& progress, const ILootBoxModelDatabase& boxes,
                            const RarityHelper& rarities)
        : _progress(progress), _boxes(boxes), _rarities(rarities) {}

    /// Draws what a box gives, which changes nothing yet.
    LootBoxRewards GetLootBoxRewards(ELootBoxType type) const;
    /// What was common raises the chances of its column, and what was epic or better lets them begin anew.
    void Remember(ELootBoxType type, const LootBoxRewards& rewards);
    int32_t GetShiftsAmount(ELootBoxType type, EColumnType column) const;
    /// What the column may give next, each with its chance in percent.
    std::vector<LootBoxItemModel> GetChances(ELootBoxType type, EColumnType column) const;

private:
    /// What a column may give, with the chances of now.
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
    /// Opens a box; nothing when there is no such one. What is returned belongs to the player already.
    virtual std::optional<LootBoxRewards> OpenLootBox(ELootBoxType type) = 0;
    virtual bool CanBuyLootBox(ELootBoxType type) const = 0;
    virtual bool TryBuyLootBox(ELootBoxType type) = 0;
    virtual int32_t CanBuyAmount(ELootBoxType type) const = 0;
    /// Counts the boxes of all kinds: those there are, and those that the keys would buy.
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

/// Reports each reward of an opened box.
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
