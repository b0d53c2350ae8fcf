#pragma once

namespace trees {
class NodeTable;
}

namespace bots {

/// Adds everything that a bot's tree can name, the general nodes included.
void AddBotNodes(trees::NodeTable& nodes);

// The families. Each is a file of its own: its tasks and, at the end, their list.
void AddAbilityTasks(trees::NodeTable& nodes);
void AddAttackTasks(trees::NodeTable& nodes);
void AddObjectiveTasks(trees::NodeTable& nodes);
void AddPathTasks(trees::NodeTable& nodes);
void AddPlayerTasks(trees::NodeTable& nodes);
void AddRotationTasks(trees::NodeTable& nodes);
void AddSteeringTasks(trees::NodeTable& nodes);

} // namespace bots
