/*
 * Turns counted actions into quest progress for the open quests of the matching kind. AddProgress
 * announces and saves a completion at once; lesser progress is saved by Save or at the end of the
 * match.
 */
#include "meta/quests/QuestTracker.h"

namespace meta {

QuestEntities QuestTracker::OpenQuests(EQuestControllerKind kind) const {
    QuestEntities open;
    std::ranges::copy_if(_quests.All(), std::back_inserter(open), [&](const auto& quest) {
        return quest->QuestModel.ControllerKind == kind && !quest->IsCompleted();
    });
    return open;
}

void QuestTracker::CreditEarlierAction(EQuestControllerKind kind) {
    for (const auto& quest : OpenQuests(kind)) {
        // A quest that already has progress is skipped, so repeated calls credit it once.
        if (quest->Progress() == 0) {
            AddProgress(*quest, 1);
        }
    }
}

void QuestTracker::AddProgress(QuestEntity& quest, int32_t quantity) {
    quest.IncrementProgress(quantity);
    const QuestModel& model = quest.QuestModel;
    if (model.ControllerKind == EQuestControllerKind::Kills) { // some other kinds progress too often to log each time
        core::Logger::Log("{0} quest progress: {1}", model.LocalizationKey, quest.Progress());
    }
    if (quest.IsCompleted()) {
        // Handlers may remove the quest here; during Count, the pointers copied by OpenQuests keep
        // it alive for the calls below.
        OnQuestCompleted(model.Id);
        _stored.SaveProgress(false);
    }
    _quests.OnQuestProgress(quest);
}

void QuestTracker::EndMatch() {
    for (const auto& quest : _quests.All()) {
        if (!quest->IsCompleted() && !quest->QuestModel.IsCumulative) {
            quest->ResetProgress();
        }
    }
    _stored.SaveProgress(false);
}

} // namespace meta
