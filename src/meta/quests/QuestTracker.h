#pragma once

#include "match/GameplaySignals.h"
#include "meta/quests/QuestDataStorage.h"

// How quests move on. Each scene has its own, since each counts other things.

namespace meta {

class IQuestTracker {
public:
    virtual ~IQuestTracker() = default;
    /// The id of a quest that has just reached its goal.
    core::SafeEvent<const std::string&> OnQuestCompleted;
};

class QuestTracker final : public core::Implements<IQuestTracker, match::IGameOverListener, match::IGameLeaveListener> {
public:
    QuestTracker(QuestEntityController& quests, QuestDataStorage& stored) : _quests(quests), _stored(stored) {}

    /// Each open quest of the kind rises by what the rule, `int(const QuestModel&)`, finds in it.
    template <class Rule>
    void Count(EQuestControllerKind kind, Rule rule) {
        for (const auto& quest : OpenQuests(kind)) {
            if (const int32_t quantity = rule(quest->QuestModel); quantity > 0) {
                Raise(*quest, quantity);
            }
        }
    }
    void Count(EQuestControllerKind kind) {
        Count(kind, [](const QuestModel&) { return 1; });
    }
    /// Counts what was done before a quest came: one for each open quest of the kind that has nothing yet.
    void Begin(EQuestControllerKind kind);
    /// Counts more or less of one quest, as if the player had done it.
    void Raise(QuestEntity& quest, int32_t quantity);
    /// Saves and reports how far the quests are.
    void Save() { _stored.SaveProgress(true); }

    void OnGameOver(const match::GameOverSignal&) override { EndMatch(); }
    void OnGameLeave(const match::GameLeaveSignal&) override { EndMatch(); }

private:
    /// A list of its own: what a quest brings about may bring others.
    QuestEntities OpenQuests(EQuestControllerKind kind) const;
    /// What counts within one match begins anew, unless it is done.
    void EndMatch();

    QuestEntityController& _quests;
    QuestDataStorage& _stored;
};

} // namespace meta
