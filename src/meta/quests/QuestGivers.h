#pragma once

#include "meta/DateTimers.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/quests/QuestDataStorage.h"
#include "meta/rewards/ClockTamperGuard.h"
#include "meta/weapons/Upgrades.h"

// Classes that give players quests, replace them, and handle the rewards.

namespace meta {

class IQuestGiver {
public:
    virtual ~IQuestGiver() = default;
    virtual EQuestGiverKind Kind() const = 0;
    /// Gives the player any quests that are due.
    virtual void Activation() = 0;
    /// Called just before the player is rewarded for the quest.
    virtual void TurnInQuest(const QuestEntity& quest) = 0;
};

/// Gives new players a chain of quests that introduces the game, one quest at a time.
class RookieQuestGiver final : public core::Implements<IQuestGiver> {
public:
    RookieQuestGiver(QuestEntityController& quests, const QuestsDatabase& table) : _quests(quests), _table(table) {}

    EQuestGiverKind Kind() const override { return EQuestGiverKind::Rookie; }
    void Activation() override;
    void TurnInQuest(const QuestEntity& quest) override { Give(quest.Index + 1); }

private:
    /// Gives the quest at this position in the chain. After the last one, the rookie quests are marked as completed.
    void Give(int32_t index);

    QuestEntityController& _quests;
    const QuestsDatabase& _table;
};

/// Once the rookie quests are completed, gives new quests every day. A completed quest keeps its slot until its reward
/// is claimed, even on a later day.
class DailyQuestGiver final : public core::Implements<IQuestGiver> {
public:
    DailyQuestGiver(const DailyQuestSettings& settings, QuestEntityController& quests, const QuestsDatabase& table,
                    const core::IDateTimeProvider& clock, const UnlockedAbilitiesProvider& abilities,
                    const UnlockedContentController& content)
        : _settings(settings),
          _quests(quests),
          _table(table),
          _clock(clock),
          _abilities(abilities),
          _content(content) {}

    EQuestGiverKind Kind() const override { return EQuestGiverKind::Daily; }
    void Activation() override;
    void TurnInQuest(const QuestEntity& quest) override;

    /// Replaces the quest at this index with a different one. Returns false if no other quest is available.
    bool ResetQuestByIndex(int32_t index);
    void ResetQuestsCheat();

private:
    /// Returns a random quest that the player can complete and that differs from all current ones, or null if there is
    /// none.
    const QuestModel* PickQuest(int32_t index) const;
    void Give(int32_t index, const QuestModel* model);
    bool CanComplete(const QuestModel& model) const;

    const DailyQuestSettings& _settings;
    QuestEntityController& _quests;
    const QuestsDatabase& _table;
    const core::IDateTimeProvider& _clock;
    const UnlockedAbilitiesProvider& _abilities;
    const UnlockedContentController& _content;
};

/// Asks all givers for due quests once the menu has a trustworthy clock, and again when the rookie quests are
/// completed.
class QuestActivator final : public core::Implements<core::IServerTimeInitializable> {
public:
    /// Loads the stored quests. Gives new players their first quest at once, without waiting for the server's time,
    /// because the program may start with a match.
    QuestActivator(const core::List<IQuestGiver>& givers, QuestEntityController& quests, QuestDataStorage& stored,
                   ClockTamperGuard& clockGuard);

    void OnServerTimeReady() override;

private:
    core::List<IQuestGiver> _givers;
    QuestDataStorage& _stored;
    core::Lifetime _subscription;
};

/// Gives the new day's quests at midnight if the player is in the menu.
class QuestRenewal final : public core::Implements<core::IServerTimeInitializable> {
public:
    QuestRenewal(QuestActivator& activator, const QuestEntityController& quests, const core::IDateTimeProvider& clock,
                 ITimerBuilder& timers)
        : _activator(activator), _quests(quests), _clock(clock), _timer(timers.CreateDateBasedTimer()) {}

    void OnServerTimeReady() override;

private:
    QuestActivator& _activator;
    const QuestEntityController& _quests;
    const core::IDateTimeProvider& _clock;
    std::unique_ptr<IDateBasedTimer> _timer;
};

/// Replaces a daily quest with a different one, in exchange for Cores.
class DailyQuestResetService final {
public:
    DailyQuestResetService(IInventory& inventory, DailyQuestGiver& giver, const QuestEntityController& quests,
                           QuestDataStorage& stored)
        : _inventory(inventory), _giver(giver), _quests(quests), _stored(stored) {}

    bool IsQuestResetAvailable(const QuestEntity& quest) const {
        return _inventory.GetAmount(ECurrencyType::Cores) >= quest.QuestModel.ResetPrice;
    }
    /// Replaces a quest if it isn't completed yet and the player can afford it. Costs nothing if there is no
    /// replacement.
    void ResetQuest(const QuestEntity& quest);

private:
    IInventory& _inventory;
    DailyQuestGiver& _giver;
    const QuestEntityController& _quests;
    QuestDataStorage& _stored;
};

class QuestTurnInService final {
public:
    QuestTurnInService(const core::List<IQuestGiver>& givers, QuestEntityController& quests, QuestDataStorage& stored,
                       IRewardController& rewards)
        : _givers(givers), _quests(quests), _stored(stored), _rewards(rewards) {}

    struct Reward {
        std::optional<CompensationModel> Compensation; // paid if the player already owned the reward
    };
    /// Claims the reward of a completed quest, and gives the next quest if one is due. Returns nullopt if the quest
    /// isn't completed or was already claimed.
    std::optional<Reward> TurnInQuest(const QuestEntity& quest);

private:
    core::List<IQuestGiver> _givers;
    QuestEntityController& _quests;
    QuestDataStorage& _stored;
    IRewardController& _rewards;
};

} // namespace meta
