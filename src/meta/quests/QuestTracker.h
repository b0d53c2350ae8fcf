#pragma once

#include "match/GameplaySignals.h"
#include "meta/quests/QuestDataStorage.h"

// Quest progress. The menu and each match have their own tracker, because they count different things.

namespace meta {

class IQuestTracker {
public:
    virtual ~IQuestTracker() = default;
    /// Raised with the id of a quest that has just reached its goal.
    core::SafeEvent<const std::string&> OnQuestCompleted;
};

class QuestTracker final : public core::Implements<IQuestTracker, match::IGameOverListener, match::IGameLeaveListener> {
public:
    QuestTracker(QuestEntityController& quests, QuestDataStorage& stored) : _quests(quests), _stored(stored) {}

    /// Adds the result of `rule`, an `int(const QuestModel&)`, to the progress of each uncompleted quest of this kind.
    template <class Rule>
    void Count(EQuestControllerKind kind, Rule rule) {
        for (const auto& quest : OpenQuests(kind)) {
            if (const int32_t quantity = rule(quest->QuestModel); quantity > 0) {
                AddProgress(*quest, quantity);
            }
        }
    }
    void Count(EQuestControllerKind kind) {
        Count(kind, [](const QuestModel&) { return 1; });
    }
    /// Credits something done before a quest was given: raises the progress of this kind's quests from 0 to 1.
    void CreditEarlierAction(EQuestControllerKind kind);
    /// Changes a quest's progress by `quantity`, as if the player had earned it.
    void AddProgress(QuestEntity& quest, int32_t quantity);
    /// Saves the progress of all quests.
    void Save(bool sendAnalytics = true) { _stored.SaveProgress(sendAnalytics); }

    void OnGameOver(const match::GameOverSignal&) override { EndMatch(); }
    void OnGameLeave(const match::GameLeaveSignal&) override { EndMatch(); }

private:
    /// Returns the uncompleted quests of this kind, as a copy, because completing a quest may add others.
    QuestEntities OpenQuests(EQuestControllerKind kind) const;
    /// Resets uncompleted quests that must be completed within one match.
    void EndMatch();

    QuestEntityController& _quests;
    QuestDataStorage& _stored;
};

} // namespace meta
