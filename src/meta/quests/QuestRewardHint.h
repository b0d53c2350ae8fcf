#pragma once

#include "meta/Hints.h"
#include "meta/Stored.h"
#include "meta/quests/Quests.h"

namespace meta {

/// The config record "QuestRewardHint".
struct QuestRewardHintConfig {
    static constexpr const char* ConfigName = "QuestRewardHint";
    static constexpr const char* ConfigKindFolder = "Hints";

    int32_t QuestRewardTooltipFightsAmount = 3; // matches played with an unclaimed reward before the player is reminded
};
BOOST_DESCRIBE_STRUCT(QuestRewardHintConfig, (), (QuestRewardTooltipFightsAmount))

/// Detects players who keep starting matches without claiming a quest reward in the menu, so that they can be reminded.
class QuestRewardAvailabilityProvider final {
public:
    QuestRewardAvailabilityProvider(const QuestRewardHintConfig& config, const QuestEntityController& quests,
                                    storage::IDataService& store, Stored<PlayerTooltipsData>& hints)
        : _config(config), _quests(quests), _store(store), _hints(hints) {}

    /// Called when the player enters the menu. Resets the count of matches played with an unclaimed reward. If the
    /// player has already been reminded of that reward, also marks the hint about the first reward as complete, because
    /// it is no longer needed.
    void EnterMenu();

    // Whether to remind the player of an unclaimed reward. The function for the player's current kind of quests also
    // counts the match, so call both exactly once after each match.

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
