#pragma once

#include "meta/quests/Quests.h"

namespace content {

/// Returns all quests: first the chain for new players, then those from which the daily quests are drawn.
meta::QuestsDatabaseAsset Quests();
meta::DailyQuestSettings DailyQuests();
/// Whether a quest gives this item. Loot boxes must not contain such items: players who had already won one would only
/// get compensation from the quest.
bool IsQuestReward(const std::string& itemId);

/// Returns how much progress an average player makes on a daily quest in one match, or 0 if that depends on the result
/// of the match or on the menu.
float QuestProgressInMatch(const std::string& questId);

} // namespace content
