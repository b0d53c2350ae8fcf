#include "bots/tasks/BotNodes.h"

#include "trees/GeneralNodes.h"

namespace bots {

void AddBotNodes(trees::NodeTable& nodes) {
    trees::AddGeneralNodes(nodes);
    AddPathTasks(nodes);
    AddPlayerTasks(nodes);
    AddRotationTasks(nodes);
}

} // namespace bots
