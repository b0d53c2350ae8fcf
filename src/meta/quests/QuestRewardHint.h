#pragma once

#include "meta/Hints.h"
#include "meta/Stored.h"
#include "meta/quests/Quests.h"

namespace meta {

/// The record "QuestRewardHint".
struct QuestRewardHintConfig {
    static constexpr const char* ConfigName = "QuestRewardHint";
    static constexpr const char* ConfigKindFolder = "Hints";

    int32_t QuestRewardTooltipFightsAmount = 3; // with a reward waiting
};
BOOST_DESCRIBE_STRUCT(QuestRewardHintConfig, (), (QuestRewardTooltipFightsAmount))

/// Finds out who goes from match to match while a reward waits in the menu, and is to be told so.
class QuestRewardAvailabilityProvider final {
public:
    QuestRewardAvailabilityProvider(const QuestRewardHintConfig& config, const QuestEntityController& quests,
                                    storage::IDataService& store, Stored<PlayerTooltipsData>& hints)
        : _config(config), _quests(quests), _store(store), _hints(hints) {}

    /// The player has found the way there. Who was told of it needs no hint for the first reward any more.
    void EnterMenu();

    // Whether a reward waits is to be asked once after each match: every question counts.

    bool IsRookieQuestRewardAvailable() { return !_quests.IsRookieQuestsCompleted() && IsRewardAvailable(); }
    bool IsDailyQuestRewardAvailable() { return _quests.IsRookieQuestsCompleted() && IsRewardAvailable(); }

private:
    static constexpr const char* CounterKey = "QuestRewardCounter";

    bool IsRewardAvailable();
    void SetCounter(int32_t value);

    const QuestRewardHintConfig& _config;
    const QuestEntityController& _quests;
    storage::IDataService& _store;
    Stored<PlayerTooltipsData>& _hints;
};

} // namespace meta
