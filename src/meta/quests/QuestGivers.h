#pragma once

#include "meta/DateTimers.h"
#include "meta/levels/UnlockedContent.h"
#include "meta/quests/QuestDataStorage.h"
#include "meta/rewards/ClockTamperGuard.h"
#include "meta/weapons/Upgrades.h"

// Who gives quests, and what comes of them.

namespace meta {

class IQuestGiver {
public:
    virtual ~IQuestGiver() = default;
    virtual EQuestGiverKind Kind() const = 0;
    /// Gives what is due.
    virtual void Activation() = 0;
    /// The player is about to be rewarded for it.
    virtual void TurnInQuest(const QuestEntity& quest) = 0;
};

/// Leads a new player through the game, one quest after the other.
class RookieQuestGiver final : public core::Implements<IQuestGiver> {
public:
    RookieQuestGiver(QuestEntityController& quests, const QuestsDatabase& table) : _quests(quests), _table(table) {}

    EQuestGiverKind Kind() const override { return EQuestGiverKind::Rookie; }
    void Activation() override;
    void TurnInQuest(const QuestEntity& quest) override { Give(quest.Index + 1); }

private:
    /// Gives the quest of that number. Behind the last one, the player is new no longer.
    void Give(int32_t index);

    QuestEntityController& _quests;
    const QuestsDatabase& _table;
};

/// Afterwards: some for each day. One that is done keeps its place until its reward is taken, whatever day that is.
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

    /// Gives another quest in the place of one, unlike all that the player has now; false when there is none.
    bool ResetQuestByIndex(int32_t index);
    void ResetQuestsCheat();

private:
    /// Draws a quest unlike all that the player has now; null when there is nothing that the player could do.
    const QuestModel* Draw(int32_t index) const;
    void Give(int32_t index, const QuestModel* model);
    bool CanTake(const QuestModel& model) const;

    const DailyQuestSettings& _settings;
    QuestEntityController& _quests;
    const QuestsDatabase& _table;
    const core::IDateTimeProvider& _clock;
    const UnlockedAbilitiesProvider& _abilities;
    const UnlockedContentController& _content;
};

/// Asks all givers when the menu has a clock to trust, and when a player is new no longer.
class QuestActivator final : public core::Implements<core::IServerTimeInitializable> {
public:
    /// From here on the player has the quests that are stored.
    QuestActivator(const core::List<IQuestGiver>& givers, QuestEntityController& quests, QuestDataStorage& stored,
                   ClockTamperGuard& clockGuard);

    void OnServerTimeReady() override;

private:
    core::List<IQuestGiver> _givers;
    QuestDataStorage& _stored;
    core::Lifetime _subscription;
};

/// Brings the new day's quests to who is in the menu at midnight.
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

/// Replaces a quest of the day for money.
class DailyQuestResetService final {
public:
    DailyQuestResetService(IInventory& inventory, DailyQuestGiver& giver, const QuestEntityController& quests,
                           QuestDataStorage& stored)
        : _inventory(inventory), _giver(giver), _quests(quests), _stored(stored) {}

    bool IsQuestResetAvailable(const QuestEntity& quest) const {
        return _inventory.GetAmount(ECurrencyType::Cores) >= quest.QuestModel.ResetPrice;
    }
    /// Replaces a quest; that costs nothing when there is no other.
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
        std::optional<CompensationModel> Compensation; // paid for what was owned already
    };
    /// Pays for a completed quest, once, and lets the next one follow. Nothing when nothing was paid.
    std::optional<Reward> TurnInQuest(const QuestEntity& quest);

private:
    core::List<IQuestGiver> _givers;
    QuestEntityController& _quests;
    QuestDataStorage& _stored;
    IRewardController& _rewards;
};

} // namespace meta
