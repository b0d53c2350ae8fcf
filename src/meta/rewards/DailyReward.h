#pragma once

#include "core/config/JsonRange.h"
#include "core/time/DateTime.h"
#include "meta/Stored.h"
#include "meta/rewards/Rewards.h"
#include "storage/Statistics.h"

// One reward a day, in weeks of seven. A missed day is not lost: the next one only comes later.

namespace meta {

struct DailyRewardModel {
    static constexpr std::string_view Required[] = {"Week", "Day", "RewardType"};
    static constexpr core::JsonRange Ranges[] = {{"Week", 1}, {"Day", 1, 7}};

    std::string Id; // week and day: "11"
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

/// The record "DailyRewards", in the order of the days.
struct DailyRewardDatabaseAsset {
    static constexpr const char* ConfigName = "DailyRewards";

    std::vector<DailyRewardModel> Models;
};
BOOST_DESCRIBE_STRUCT(DailyRewardDatabaseAsset, (), (Models))

/// Which reward comes next, and when.
struct PlayerDailyRewardData {
    static constexpr const char* StoreKey = "DailyRewardData";

    bool RewardIsTaken = false; // the one before; else the next one doesn't wait for its date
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
    /// Whether the reward is due; only to who has played a match.
    virtual bool RewardIsAvailable() const = 0;
    /// The time until the next reward; less than nothing once it is due.
    virtual std::chrono::milliseconds TimeRemains() const = 0;
    virtual const DailyRewardModel& GetCurrentReward() const = 0;
    virtual std::vector<DailyRewardModel> GetCurrentWeekRewards() const = 0;

    struct Taken {
        DailyRewardModel Reward;
        std::optional<CompensationModel> Compensation; // paid for what was owned already
    };
    /// Takes the reward; nothing when none is due, however often one asks.
    virtual std::optional<Taken> TakeReward() = 0;

    // Functions for testers.

    /// Makes the next reward due in a moment.
    virtual void ResetTimerCheat() = 0;
    virtual void SetNextDayCheat() = 0;

    core::SafeEvent<> OnRewardTaken;
};

class DailyRewardController final : public core::Implements<IDailyRewardController> {
public:
    /// A reward that nobody can be given is an error.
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
