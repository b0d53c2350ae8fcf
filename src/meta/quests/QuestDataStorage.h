#pragma once

#include "meta/Stored.h"
#include "meta/quests/Quests.h"
#include "reports/Analytics.h"
#include "storage/StoredSettings.h"

// Saving and loading quests.

namespace meta {

/// The reward for a completed quest.
struct QuestReward {
    ERewardType Type = ERewardType::Cores;
    std::string ItemId;
    int32_t Amount = 0;
};
BOOST_DESCRIBE_STRUCT(QuestReward, (), (Type, ItemId, Amount))

struct PlayerQuestData {
    int32_t Index = 0;
    std::string QuestId;
    int32_t Progress = 0;
    bool IsLeftOver = false;
    // Set once the quest is completed, so that the reward can still be paid if the quest is removed from the game.
    std::optional<QuestReward> Reward;
};
BOOST_DESCRIBE_STRUCT(PlayerQuestData, (), (Index, QuestId, Progress, IsLeftOver, Reward))

struct PlayerQuestsData {
    static constexpr const char* StoreKey = "KrvQuests";

    std::vector<PlayerQuestData> Quests;
    bool IsRookieQuestsCompleted = false;
    std::string DailyQuestsDateReset;
};
BOOST_DESCRIBE_STRUCT(PlayerQuestsData, (), (Quests, IsRookieQuestsCompleted, DailyQuestsDateReset))

/// Sends an analytics event for each quest that is new or whose progress has changed since its last event.
class QuestAnalyticsSender final {
public:
    QuestAnalyticsSender(const QuestEntityController& quests, reports::IAnalytics& analytics)
        : _quests(quests), _analytics(analytics) {}

    void Send();

private:
    const QuestEntityController& _quests;
    reports::IAnalytics& _analytics;
};

class QuestDataStorage final {
public:
    QuestDataStorage(Stored<PlayerQuestsData>& stored, storage::IDataService& store, storage::StoredSettings* settings,
                     QuestEntityController& quests, const QuestsDatabase& table, IRewardController& rewards,
                     QuestAnalyticsSender& reports)
        : _stored(stored),
          _store(store),
          _settings(settings),
          _quests(quests),
          _table(table),
          _rewards(rewards),
          _reports(reports) {}

    /// Loads the stored quests. If a quest no longer exists, its reward is paid at once if it was completed, and the
    /// chain of rookie quests continues from the same position.
    void Load();
    void SaveProgress(bool sendAnalytics);

private:
    /// Imports data that earlier versions stored under another key.
    void Import();
    void DropQuest(const PlayerQuestData& dropped);

    Stored<PlayerQuestsData>& _stored;
    storage::IDataService& _store;
    storage::StoredSettings* _settings; // null if nothing is stored on the device
    QuestEntityController& _quests;
    const QuestsDatabase& _table;
    IRewardController& _rewards;
    QuestAnalyticsSender& _reports;
};

} // namespace meta
