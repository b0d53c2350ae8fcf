/*
 * The general nodes go in first, followed by the seven bot groups, all into the caller's one
 * table.
 */
#include "bots/tasks/BotNodes.h"

#include "trees/GeneralNodes.h"

namespace bots {

void AddBotNodes(trees::NodeTable& nodes) {
    trees::AddGeneralNodes(nodes);
    AddAbilityTasks(nodes);
    AddAttackTasks(nodes);
    AddObjectiveTasks(nodes);
    AddPathTasks(nodes);
    AddPlayerTasks(nodes);
    AddRotationTasks(nodes);
    AddSteeringTasks(nodes);
}

} // namespace bots
