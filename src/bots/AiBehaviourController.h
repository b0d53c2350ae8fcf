#pragma once

#include "bots/BBVariablesFiller.h"
#include "core/container/Container.h"
#include "core/mediation/Updatables.h"
#include "trees/TreeFiles.h"

namespace bots {

/// Creates the bots' behaviour trees, and runs them at the beginning of each frame.
class AiBehaviourController final : public core::Implements<core::IEarlyUpdatable> {
public:
    AiBehaviourController(core::Container& match, core::EntitiesContext& entities, const trees::TreeFiles& trees,
                          const BBVariablesFiller& variables)
        : _match(match), _entities(entities), _trees(trees), _variables(variables) {}

    /// Creates a bot's blackboard and tree. The tree's nodes use the match's services and the bot's components, so all
    /// of these must already exist.
    void CreateBTOwnerAndBlackboard(AiComponent& bot, const std::string& behaviorId);
    void StartBehaviourTree(AiComponent& bot);
    void StopBehaviourTree(AiComponent& bot);

    void EarlyUpdate(float deltaTime) override;

private:
    core::Container& _match;
    core::EntitiesContext& _entities;
    const trees::TreeFiles& _trees;
    const BBVariablesFiller& _variables;
};

} // namespace bots
