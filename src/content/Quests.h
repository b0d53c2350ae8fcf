#pragma once

#include "meta/quests/Quests.h"

namespace content {

/// First the chain for who is new, then those from which each day's are drawn.
meta::QuestsDatabaseAsset Quests();
meta::DailyQuestSettings DailyQuests();

/// By how much a middling player moves the quest on in one match, in the mode that it asks for; nothing where that
/// follows from the rest of what the player does.
std::optional<float> QuestProgressInMatch(const std::string& questId);

} // namespace content
