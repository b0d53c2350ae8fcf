#include "bots/BotsInstaller.h"

#include "bots/aiming/AiAiming.h"
#include "bots/navigation/PathFollowingSystem.h"
#include "bots/steering/BodyRotationSystem.h"
#include "bots/steering/EnvironmentPointsHelper.h"
#include "bots/steering/SteeringSystem.h"
#include "players/registry/PlayerFillers.h"

namespace bots {

void RawBotsInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<players::PlayerComponentFiller<AiSteering>>();
    container.Bind<players::PlayerComponentFiller<BodyRotation>>();
    container.Bind<players::PlayerComponentFiller<AiAiming>>();
    container.Bind<PathFollowingFiller>();

    container.Bind<MapNavMesh>();
    container.Bind<SteeringSystem>();
    container.Bind<BodyRotationSystem>();
    container.Bind<EnvironmentPointsHelper>();
    container.Bind<PathFollowingSystem>();
}

} // namespace bots
