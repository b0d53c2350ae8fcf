/*
 * Moves quests between the data store and the running game, and reports their progress. Load first
 * converts data in the old format, then rebuilds each quest from its stored id and progress,
 * dropping those that can no longer be given. SaveProgress writes the live quests back as a
 * complete replacement, so it must not run before Load, or the stored quests would be lost. A
 * completed quest is saved with a copy of its reward, so that the reward can still be paid if the
 * quest later disappears from the table.
 */
#include "meta/quests/QuestDataStorage.h"

namespace meta {

namespace {

constexpr const char* OldKey = "Quests";

// The member names are those of the old stored format, so renaming them would stop old data from
// being read.
struct QuestDataLegacy {
    int32_t _index = 0;
    std::string _questDefinitionId;
    int32_t _progress = 0;
};
BOOST_DESCRIBE_STRUCT(QuestDataLegacy, (), (_index, _questDefinitionId, _progress))

struct QuestPlayerPrefsDataLegacy {
    std::vector<QuestDataLegacy> Quests;
    bool IsRookieQuestsCompleted = false;
    std::string DailyQuestsDateReset;
};
BOOST_DESCRIBE_STRUCT(QuestPlayerPrefsDataLegacy, (), (Quests, IsRookieQuestsCompleted, DailyQuestsDateReset))

/// Converts an old id: "RookieQuest7_AbilityActivate" becomes "Rookie7.AbilityActivate".
std::string NewId(std::string id) {
    const std::string oldPrefix = "RookieQuest";
    // Searches from the start each time. The loop ends because each replacement shortens the id by
    // five characters.
    for (size_t at = id.find(oldPrefix); at != std::string::npos; at = id.find(oldPrefix)) {
        id.replace(at, oldPrefix.size(), "Rookie");
    }
    std::ranges::replace(id, '_', '.');
    return id;
}

} // namespace

void QuestAnalyticsSender::Send() {
    for (const auto& quest : _quests.All()) {
        // The flag marks a quest with nothing to report. It is set after sending, so repeated
        // calls don't send the same quest again.
        if (quest->IsSendingAnalytics) {
            continue;
        }
        const QuestModel& model = quest->QuestModel;
        const std::vector<std::string> rewards{core::ToText(model.RewardType), model.RewardItemId,
                                               core::ToText(model.RewardAmount)};
        // A percentage: progress 3 towards a goal of 4 gives 75.
        const float progress = 100 * static_cast<float>(quest->Progress()) / static_cast<float>(model.Goal);
        _analytics.Create("quest_progress")
            .SetParameter("place", _quests.IsRookieQuestsCompleted() ? EQuestGiverKind::Daily : EQuestGiverKind::Rookie)
            .SetParameter("id", model.Id)
            .SetParameter("name", model.Id)
            .SetParameter("rewards", reports::JsonText{storage::ToStoredText(rewards)})
            .SetParameter("progress", progress)
            .Flush(true);
        quest->IsSendingAnalytics = true;
    }
}

void QuestDataStorage::Import() {
    // Some versions kept the quests outside the data store. Quests that are already in it are newer.
    if (const std::string* outside = _settings ? _settings->Find(OldKey) : nullptr) {
        if (!_stored.WasStored()) {
            _store.SetString(OldKey, *outside);
        }
        _settings->Delete(OldKey);
        _store.SaveNow(); // before any other save of the settings, which wouldn't include the quests yet
    }
    // Also finds old data that was in the data store all along, not just the text copied above.
    const auto old = storage::GetObject<QuestPlayerPrefsDataLegacy>(_store, OldKey);
    if (!old) {
        return;
    }
    PlayerQuestsData data{.IsRookieQuestsCompleted = old->IsRookieQuestsCompleted,
                          .DailyQuestsDateReset = old->DailyQuestsDateReset};
    // Once the rookie quests are completed, only the flag and the reset date carry over, not the
    // old quest list.
    if (!old->IsRookieQuestsCompleted) {
        for (const QuestDataLegacy& quest : old->Quests) {
            data.Quests.push_back({quest._index, NewId(quest._questDefinitionId), quest._progress});
        }
    }
    // Must come before the deletion below, because it logs the old text from the store.
    core::Logger::LogWarning("Quest data migration complete!\r\n {0} \r\n Migrated to \r\n {1}",
                             _store.GetString(OldKey, ""), storage::ToStoredText(data));
    _store.Delete(OldKey);
    _stored.Set(data);
}

void QuestDataStorage::Load() {
    Import();
    const PlayerQuestsData& data = _stored.Get();
    for (const PlayerQuestData& stored : data.Quests) {
        const QuestModel* model = _table.TryGet(stored.QuestId);
        if (!model || !CanBeGiven(*model)) {
            DropQuest(stored);
            continue;
        }
        // Progress that must be made within one match is lost: the program may have ended during a match.
        const bool isKept = model->IsCumulative || stored.Progress >= model->Goal;
        // A stored reward means that the quest was completed, so it stays completed even if its
        // goal has risen from 10 to 15. Otherwise, 3 of 5 stays 3 for a cumulative quest and
        // becomes 0 for one that must be done within a match.
        const int32_t progress = stored.Reward ? model->Goal : isKept ? stored.Progress : 0;
        const auto& chain = _table.RookieQuests();
        const auto place = std::ranges::find(chain, model); // an update may have moved the quest within the chain
        // A rookie quest takes its present place in the chain: stored at 4 but now at 6, it gets
        // index 6. A quest outside the chain keeps its stored index.
        const auto index = place == chain.end() ? stored.Index : static_cast<int32_t>(place - chain.begin());
        const auto quest = std::make_shared<QuestEntity>(*model, index, progress);
        // Keeps quests restored from the store from being reported again by the next Send.
        quest->IsSendingAnalytics = true;
        quest->IsLeftOver = stored.IsLeftOver;
        _quests.AddQuestEntity(quest);
    }
    const auto& chain = _table.RookieQuests();
    // If all stored quests were dropped before the rookie chain was finished, the player continues
    // at the first one's old place instead of being left without a quest. The index is forced into
    // the chain: with 8 quests, a stored 9 becomes 7 and a negative index becomes 0.
    if (!data.IsRookieQuestsCompleted && !data.Quests.empty() && _quests.All().empty() && !chain.empty()) {
        const auto index = std::min(static_cast<size_t>(std::max(data.Quests.front().Index, 0)), chain.size() - 1);
        _quests.AddQuestEntity(std::make_shared<QuestEntity>(*chain.at(index), static_cast<int32_t>(index)));
    }
    _quests.DailyQuestsDateReset = core::ParseDate(data.DailyQuestsDateReset, core::EarliestDate);
    _quests.SetRookieQuestsCompleted(data.IsRookieQuestsCompleted);
}

void QuestDataStorage::DropQuest(const PlayerQuestData& dropped) {
    core::Logger::LogWarning("Dropped quest {0}, which no longer exists", dropped.QuestId);
    if (!dropped.Reward) {
        return;
    }
    // An error here must not escape, or Load would stop before restoring the remaining quests.
    try {
        _rewards.GiveReward(dropped.Reward->Type, dropped.Reward->ItemId, dropped.Reward->Amount);
    } catch (const core::Error& error) { // the reward's item may be gone as well
        core::Logger::LogError("Cannot give the reward of quest {0}: {1}", dropped.QuestId, std::string(error.what()));
    }
}

void QuestDataStorage::SaveProgress(bool sendAnalytics) {
    if (sendAnalytics) {
        _reports.Send();
    }
    PlayerQuestsData data{.IsRookieQuestsCompleted = _quests.IsRookieQuestsCompleted(),
                          .DailyQuestsDateReset = core::DateText(_quests.DailyQuestsDateReset)};
    for (const auto& quest : _quests.All()) {
        const QuestModel& model = quest->QuestModel;
        data.Quests.push_back({quest->Index, model.Id, quest->Progress(), quest->IsLeftOver, {}});
        // Load takes the presence of this reward as proof of completion, and DropQuest pays it out
        // if the quest is gone.
        if (quest->IsCompleted()) {
            data.Quests.back().Reward = {model.RewardType, model.RewardItemId, model.RewardAmount};
        }
    }
    _stored.Set(data);
}

} // namespace meta
