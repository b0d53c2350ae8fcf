#pragma once

#include "core/config/JsonRange.h"
#include "core/container/Implements.h"
#include "core/time/DateTime.h"
#include "meta/Stored.h"
#include "meta/trade/Inventory.h"

// A daily bonus for opening loot boxes: each box adds credits, and reaching certain totals earns rewards.

namespace meta {

enum class ELootBoxType { None = -1, Bronze, Silver, Gold };
BOOST_DESCRIBE_ENUM(ELootBoxType, None, Bronze, Silver, Gold)

/// Returns the currency that counts boxes of this type. None is treated as Bronze.
ECurrencyType LootBoxToCurrency(ELootBoxType type);
ECurrencyType LootBoxToKeyCurrency(ELootBoxType type);

struct AccRewardModel {
    static constexpr std::string_view Required[] = {"RewardType", "Amount", "Credits"};
    static constexpr core::JsonRange Ranges[] = {{"Amount", 1, 1'000'000}, {"Credits", 1, 100}};

    ECurrencyType RewardType = ECurrencyType::Cores;
    int32_t Amount = 0;
    int32_t Credits = 0; // needed for the reward

    std::string ToText() const { return core::Format("{0}: {1}. Credits = {2}", RewardType, Amount, Credits); }
};
BOOST_DESCRIBE_STRUCT(AccRewardModel, (), (RewardType, Amount, Credits))

/// The config record "AccumulativeRewards": the rewards of the daily bonus for opening loot boxes.
struct AccLootBoxesDatabaseAsset {
    static constexpr const char* ConfigName = "AccumulativeRewards";

    std::vector<AccRewardModel> Models;
};
BOOST_DESCRIBE_STRUCT(AccLootBoxesDatabaseAsset, (), (Models))

struct PlayerAccRewardData {
    static constexpr const char* StoreKey = "PlayerAccRewardData";

    int32_t Credits = 0;
    std::string CreditsResetDate; // the day on which the credits were earned
};
BOOST_DESCRIBE_STRUCT(PlayerAccRewardData, (), (Credits, CreditsResetDate))

class IAccumulativeRewardController {
public:
    static constexpr int32_t MaxCredits = 100; // per day

    virtual ~IAccumulativeRewardController() = default;
    /// Adds the credits for one opened loot box.
    virtual void AddCredits(int32_t credits) = 0;
    virtual const std::vector<AccRewardModel>& GetAllRewards() const = 0;
};

class AccumulativeRewardController final : public core::Implements<IAccumulativeRewardController> {
public:
    AccumulativeRewardController(const AccLootBoxesDatabaseAsset& rewards, Stored<PlayerAccRewardData>& stored,
                                 IInventory& inventory, const core::IDateTimeProvider& clock)
        : _rewards(rewards), _stored(stored), _inventory(inventory), _clock(clock) {}

    void AddCredits(int32_t credits) override;
    const std::vector<AccRewardModel>& GetAllRewards() const override { return _rewards.Models; }
    /// Returns the credits earned today.
    int32_t Credits() const;

private:
    const AccLootBoxesDatabaseAsset& _rewards;
    Stored<PlayerAccRewardData>& _stored;
    IInventory& _inventory;
    const core::IDateTimeProvider& _clock;
};

/// Disables the bonus: loot boxes earn no credits.
class FakeAccumulativeRewardController final : public core::Implements<IAccumulativeRewardController> {
public:
    void AddCredits(int32_t) override {}
    const std::vector<AccRewardModel>& GetAllRewards() const override {
        static const std::vector<AccRewardModel> None;
        return None;
    }
};

} // namespace meta
