#pragma once

#include "meta/quests/Quests.h"

namespace content {

/// The quests: first the chain for who is new, then those from which each day's are drawn.
meta::QuestsDatabaseAsset Quests();
meta::DailyQuestSettings DailyQuests();
/// Who found it elsewhere before would be paid off in place of it.
bool IsQuestReward(const std::string& itemId);

/// How far a middling player gets with it in one match, where that doesn't follow from the match's end or the menu.
float QuestProgressInMatch(const std::string& questId);

} // namespace content
