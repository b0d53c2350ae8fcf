#pragma once

namespace trees {
class NodeTable;
}

namespace bots {

/// Adds all node types that a bot's tree can use, including the general ones.
void AddBotNodes(trees::NodeTable& nodes);

// Groups of node types. Each group has its own file, with a list of the types at the end.
void AddAbilityTasks(trees::NodeTable& nodes);
void AddAttackTasks(trees::NodeTable& nodes);
void AddObjectiveTasks(trees::NodeTable& nodes);
void AddPathTasks(trees::NodeTable& nodes);
void AddPlayerTasks(trees::NodeTable& nodes);
void AddRotationTasks(trees::NodeTable& nodes);
void AddSteeringTasks(trees::NodeTable& nodes);

} // namespace bots
