/*
 * Loads the table of quests and keeps the player's current ones. An entity holds its progress
 * between 0 and the goal and refers to a model that it doesn't own, so the model must outlive it.
 * The controller changes its list before it raises an event, so handlers see the new state.
 */
#include "meta/quests/Quests.h"

namespace meta {

QuestsDatabase::QuestsDatabase(const QuestsDatabaseAsset& asset, const IRewardController& rewards)
    : Extends(core::TypeName<QuestsDatabase>()) {
    for (const QuestModel& row : asset.Models) {
        if (row.Goal < 1) {
            throw core::ArgumentError(core::Format("Quest {0} has the invalid goal {1}.", row.Id, row.Goal), "asset");
        }
        rewards.CheckReward(row.RewardType, row.RewardItemId);
        Add(row.Id, std::make_shared<QuestModel>(row));
        if (row.QuestGiverKind == EQuestGiverKind::Rookie) {
            // Points to the table's own copy, not to the asset's row, whose lifetime the table
            // doesn't control.
            _rookieQuests.push_back(Get(row.Id));
        }
    }
}

void QuestEntity::IncrementProgress(int32_t quantity) {
    // A negative quantity passes this check, so it can open a completed quest again.
    if (quantity > 0 && IsCompleted()) {
        return core::Logger::Log("Попытка поднять прогресс уже выполненного задания.\n{0}", *this);
    }
    // The sum is 64-bit so that it can't overflow before it is clamped. With a goal of 5, progress
    // 3 plus 4 gives 7 and is stored as 5; 3 minus 4 gives -1 and is stored as 0.
    const int64_t progress = int64_t{_progress} + quantity;
    _progress = static_cast<int32_t>(std::clamp<int64_t>(progress, 0, QuestModel.Goal));
    IsSendingAnalytics = false;
}

void QuestEntity::ResetProgress() {
    _progress = 0;
    IsSendingAnalytics = false;
}

std::string QuestEntity::ToText() const {
    return core::Format("QuestEntity questGiver:{0}, index:{1}, progress:{2}/{3}, model:[{4}]",
                        QuestModel.QuestGiverKind, Index, _progress, QuestModel.Goal, QuestModel.Id);
}

QuestEntities QuestEntityController::GetQuestEntities(EQuestGiverKind kind) const {
    QuestEntities found;
    std::ranges::copy_if(_quests, std::back_inserter(found),
                         [&](const auto& quest) { return quest->QuestModel.QuestGiverKind == kind; });
    return found;
}

bool QuestEntityController::Has(const QuestEntity& quest) const {
    return std::ranges::any_of(_quests, [&](const auto& own) { return own.get() == &quest; });
}

void QuestEntityController::AddQuestEntity(std::shared_ptr<QuestEntity> quest) {
    // Copied rather than moved, because the event below still needs the pointer.
    _quests.push_back(quest);
    OnAddQuestEntity(*quest);
}

void QuestEntityController::RemoveQuestEntity(const QuestEntity& quest) {
    const auto found = std::ranges::find(_quests, &quest, &std::shared_ptr<QuestEntity>::get);
    if (found != _quests.end()) {
        // Keeps the object alive after the erase, which may drop the last other pointer to it. The
        // handlers and the parameter `quest` refer to this same object.
        const std::shared_ptr<QuestEntity> removed = *found;
        _quests.erase(found);
        OnRemoveQuestEntity(*removed);
    }
}

void QuestEntityController::RemoveQuestEntities(EQuestGiverKind kind) {
    const QuestEntities removed = GetQuestEntities(kind);
    for (size_t i = removed.size(); i-- > 0;) {
        RemoveQuestEntity(*removed[i]);
    }
}

void QuestEntityController::SetRookieQuestsCompleted(bool isCompleted) {
    _isRookieQuestsCompleted = isCompleted;
    OnRookieQuestsCompleteChange(isCompleted);
}

} // namespace meta
