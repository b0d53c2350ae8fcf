#include "bots/BotsInstaller.h"

#include "bots/WeaponSelection.h"
#include "bots/aiming/AiAiming.h"
#include "bots/navigation/PathFollowingSystem.h"
#include "bots/senses/SensoryMemoryController.h"
#include "bots/standins/PatrollingBots.h"
#include "bots/steering/BodyRotationSystem.h"
#include "bots/steering/EnvironmentPointsHelper.h"
#include "bots/steering/SteeringSystem.h"
#include "bots/tasks/BotNodes.h"
#include "players/registry/PlayerFillers.h"
#include "trees/NodeTable.h"

namespace bots {

void RawBotsInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<players::PlayerComponentFiller<AiSteering>>();
    container.Bind<players::PlayerComponentFiller<BodyRotation>>();
    container.Bind<players::PlayerComponentFiller<AiAiming>>();
    container.Bind<players::PlayerComponentFiller<SensoryMemory>>();
    container.Bind<PathFollowingFiller>();

    container.Bind<MapNavMesh>();
    container.Bind<SteeringSystem>();
    container.Bind<BodyRotationSystem>();
    container.Bind<EnvironmentPointsHelper>();
    container.Bind<PathFollowingSystem>();

    container.Bind<AiSettings>();
    container.Bind<SensoryMemoryController>();
    container.Bind<AiWeaponHelper>();
    container.Bind<WeaponDesirabilitySolver>();
    container.Bind<WeaponSelectionController>();

    container.BindMade<trees::NodeTable>([](core::Container&) {
        auto nodes = std::make_unique<trees::NodeTable>();
        AddBotNodes(*nodes);
        return nodes;
    });
    container.Bind<trees::TreeFiles>();
    container.Bind<BBVariablesFiller>();
    container.Bind<AiBehaviourController>().AndSelf();
    container.Bind<PatrollingBots>(); // last of the fillers: a tree needs all components of its bot
}

} // namespace bots
