#pragma once

#include "meta/Stored.h"
#include "meta/quests/Quests.h"
#include "reports/Analytics.h"

// How quests outlive the program.

namespace meta {

/// What waits for who has done a quest.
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
    std::optional<QuestReward> Reward; // once it is done, whatever becomes of the quest
};
BOOST_DESCRIBE_STRUCT(PlayerQuestData, (), (Index, QuestId, Progress, IsLeftOver, Reward))

struct PlayerQuestsData {
    static constexpr const char* StoreKey = "KrvQuests";

    std::vector<PlayerQuestData> Quests;
    bool IsRookieQuestsCompleted = false;
    std::string DailyQuestsDateReset;
};
BOOST_DESCRIBE_STRUCT(PlayerQuestsData, (), (Quests, IsRookieQuestsCompleted, DailyQuestsDateReset))

/// Reports each quest whose progress has changed since the last report.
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
    QuestDataStorage(Stored<PlayerQuestsData>& stored, storage::IDataService& store, QuestEntityController& quests,
                     const QuestsDatabase& table, IRewardController& rewards, QuestAnalyticsSender& reports)
        : _stored(stored), _store(store), _quests(quests), _table(table), _rewards(rewards), _reports(reports) {}

    /// Gives the player what is stored. Of quests that the table doesn't know any more, those that are done pay at
    /// once, and the chain goes on where it was.
    void Load();
    void SaveProgress(bool sendAnalytics);

private:
    /// Imports what earlier versions kept under another key.
    void Import();
    void LeaveOut(const PlayerQuestData& gone);

    Stored<PlayerQuestsData>& _stored;
    storage::IDataService& _store;
    QuestEntityController& _quests;
    const QuestsDatabase& _table;
    IRewardController& _rewards;
    QuestAnalyticsSender& _reports;
};

} // namespace meta
