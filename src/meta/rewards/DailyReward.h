#pragma once

#include "core/config/JsonRange.h"
#include "core/time/DateTime.h"
#include "meta/Stored.h"
#include "meta/rewards/Rewards.h"
#include "storage/Statistics.h"

// One reward per day, in weeks of seven. Missing a day loses nothing: the next reward just comes later.

namespace meta {

struct DailyRewardModel {
    static constexpr std::string_view Required[] = {"Week", "Day", "RewardType"};
    static constexpr core::JsonRange Ranges[] = {{"Week", 1}, {"Day", 1, 7}, {"Amount", 0, 1'000'000}};

    std::string Id; // week and day without a separator, e.g. "11"
    int32_t Week = 1;
    int32_t Day = 1; // 1 to 7
    std::string ItemId;
    int32_t Amount = 0;
    ERewardType RewardType = ERewardType::Cores;

    std::string ToText() const {
        return core::Format("Id: {0}, Week: {1}, Day: {2}. Reward: {3} ({4})", Id, Week, Day, ItemId, Amount);
    }
    std::string RowId() const { return core::Format("week {0}, day {1}", Week, Day); }
    std::string Fault() const { return Amount >= 1 ? "" : "Amount: expected at least 1"; }
};
BOOST_DESCRIBE_STRUCT(DailyRewardModel, (), (Id, Week, Day, ItemId, Amount, RewardType))

/// The config record "DailyRewards": all rewards, sorted by week and day.
struct DailyRewardDatabaseAsset {
    static constexpr const char* ConfigName = "DailyRewards";

    std::vector<DailyRewardModel> Models;
};
BOOST_DESCRIBE_STRUCT(DailyRewardDatabaseAsset, (), (Models))

/// The player's next reward, and the date from which it can be claimed.
struct PlayerDailyRewardData {
    static constexpr const char* StoreKey = "DailyRewardData";

    bool RewardIsTaken = false; // if false, the next reward is due at once, whatever its date
    int32_t Week = 0;
    int32_t Day = 0;
    std::string Date;

    std::string ToText() const;
};
BOOST_DESCRIBE_STRUCT(PlayerDailyRewardData, (), (RewardIsTaken, Week, Day, Date))

class IDailyRewardController {
public:
    virtual ~IDailyRewardController() = default;
    virtual core::LocalTime AvailabilityDate() const = 0;
    /// Whether the reward is due. It never is before the player's first match.
    virtual bool RewardIsAvailable() const = 0;
    /// Returns the time until the next reward. The result is negative once it is due.
    virtual std::chrono::milliseconds TimeRemains() const = 0;
    virtual const DailyRewardModel& GetCurrentReward() const = 0;
    virtual std::vector<DailyRewardModel> GetCurrentWeekRewards() const = 0;

    struct Taken {
        DailyRewardModel Reward;
        std::optional<CompensationModel> Compensation; // paid if the player already owned the reward
    };
    /// Claims the reward. Returns nullopt if none is due.
    virtual std::optional<Taken> TakeReward() = 0;

    // For testing: ResetTimerCheat makes the next reward due in five seconds, and SetNextDayCheat skips that reward.

    virtual void ResetTimerCheat() = 0;
    virtual void SetNextDayCheat() = 0;

    core::SafeEvent<> OnRewardTaken;
};

class DailyRewardController final : public core::Implements<IDailyRewardController> {
public:
    /// Throws if `rewards` lists one that can't be given.
    DailyRewardController(const DailyRewardDatabaseAsset& rewards, Stored<PlayerDailyRewardData>& stored,
                          const core::IDateTimeProvider& clock, IRewardController& giver,
                          const storage::IStatistics& statistics);

    core::LocalTime AvailabilityDate() const override {
        return core::ParseDate(_stored.Get().Date, core::EarliestDate);
    }
    bool RewardIsAvailable() const override;
    std::chrono::milliseconds TimeRemains() const override { return AvailabilityDate() - _clock.Now(); }
    const DailyRewardModel& GetCurrentReward() const override;
    std::vector<DailyRewardModel> GetCurrentWeekRewards() const override;
    std::optional<Taken> TakeReward() override;
    void ResetTimerCheat() override;
    void SetNextDayCheat() override {
        Advance();
        _stored.Save();
    }

private:
    void Advance();

    const std::vector<DailyRewardModel>& _rewards;
    Stored<PlayerDailyRewardData>& _stored;
    const core::IDateTimeProvider& _clock;
    IRewardController& _giver;
    const storage::IStatistics& _statistics;
};

} // namespace meta
