#include "bots/BotsInstaller.h"

#include "bots/AiComponentHelper.h"
#include "bots/AiController.h"
#include "bots/AiFiller.h"
#include "bots/AiLootHelper.h"
#include "bots/AiModelDatabase.h"
#include "bots/BotPicker.h"
#include "bots/WeaponSelection.h"
#include "bots/aiming/AiAimingSystem.h"
#include "bots/difficulty/Boredom.h"
#include "bots/difficulty/DynamicDifficulty.h"
#include "bots/difficulty/KillPacing.h"
#include "bots/navigation/PathFollowingSystem.h"
#include "bots/roles/RoleDirectors.h"
#include "bots/roles/SniperHelper.h"
#include "bots/senses/AiSensorRefreshController.h"
#include "bots/senses/LootVisionAiSensor.h"
#include "bots/senses/SensoryMemoryController.h"
#include "bots/steering/BodyRotationSystem.h"
#include "bots/steering/EnvironmentPointsHelper.h"
#include "bots/steering/Landing.h"
#include "bots/steering/LineOfFire.h"
#include "bots/steering/PersonalSpace.h"
#include "bots/steering/SteeringSystem.h"
#include "bots/tasks/BotNodes.h"
#include "core/installers/Records.h"
#include "match/GameModesConfig.h"
#include "players/registry/PlayerInfo.h"
#include "trees/NodeTable.h"

namespace bots {

void RawBotsDataInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<AiSettings>(container);
    core::BindRecord<AiModelDatabaseAssets>(container);
    container.Bind<AiModelDatabase>();
    core::BindRecord<AiPreferredWeaponsDatabaseAssets>(container);
    container.Bind<AiPreferredWeaponsDatabase>();
    core::BindRecord<BotArsenalDatabaseAssets>(container);
    container.Bind<BotArsenalDatabase>();
    core::BindRecord<AiDynamicDifficultyDatabaseAsset>(container);
    container.Bind<AiDynamicDifficultyDatabase>();
    core::BindRecord<AiNamesDatabaseAssets>(container);
    container.Bind<AiNamesProvider>();
}

/// Binds the services that bots need only in this mode.
static void BindForMode(core::Container& container, game::EGameMode mode) {
    const bool isSimulated = players::IsSimulated(container);
    if (isSimulated && (mode == game::EGameMode::Deathmatch || mode == game::EGameMode::SoloDeathmatch)) {
        container.Bind<AiBuffsApplicator>();
        container.Bind<AiBuffsObserver>();
        container.Bind<AiDynamicDifficultyController>();
    }
    if (isSimulated && mode == game::EGameMode::BattleRoyale) {
        container.Bind<inventory::SpawnPointProviderPlayerController>();
        container.Bind<inventory::SpawnPointProviderItemBoxController>();
        container.Bind<BotLandings>();
    }
    const bool hasOneLife =
        mode == game::EGameMode::BattleRoyale ||
        (mode == game::EGameMode::Gunfight && !container.Get<match::IGunfightSettings>().HasRespawn());
    if (isSimulated && hasOneLife) {
        container.Bind<KillPacing>();
    }
    if (mode == game::EGameMode::Domination) {
        // Bound after SniperRoleDirector, so that snipers are also assigned to capture points.
        container.Bind<CaptureRoleDirector>();
    }
}

void RawBotsInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<BotLoadoutProvider>().AndSelf();
    container.Bind<BotPicker>();
    container.Bind<AiController>();
    if (players::IsSimulated(container)) {
        container.Bind<BotCharacterFiller>();
        container.Bind<PathFollowingFiller>();
        container.Bind<AiFiller>(); // after the fillers for the bot's other components, because its tree needs them
    }

    container.Bind<MapNavMesh>().AndSelf();
    container.Bind<SteeringSystem>();
    container.Bind<BodyRotationSystem>();
    container.Bind<AiAimingSystem>();
    container.Bind<EnvironmentPointsHelper>();
    container.Bind<PathFollowingSystem>();
    container.Bind<AiComponentHelper>();
    container.Bind<AiWeaponHelper>();
    container.Bind<WeaponDesirabilitySolver>();
    container.Bind<WeaponSelectionController>();
    container.Bind<AiLootHelper>();

    container.Bind<BoredomDetectionController>().AndSelf();
    container.Bind<BoredomDirector>().AndSelf();
    container.Bind<RoleHelper>();
    container.Bind<SniperAiHelper>();
    container.Bind<SniperRoleDirector>();
    container.Bind<AiDominationHelper>().AndSelf();
    BindForMode(container, container.Get<players::MatchInfo>().GameMode);

    container.Bind<PlayerPriority>();
    container.Bind<SensoryMemoryController>();
    container.Bind<LootMemoryController>();
    container.Bind<EnemyTargetAiSensor>(); // before the other sensors, because it uses their previous results
    container.Bind<VisionAiSensor>();
    container.Bind<LootVisionAiSensor>();
    container.Bind<HearingAiSensor>();
    container.Bind<HitAiSensor>();
    container.Bind<AiSensorRefreshController>();

    container.BindFactory<trees::NodeTable>([](core::Container&) {
        auto nodes = std::make_unique<trees::NodeTable>();
        AddBotNodes(*nodes);
        return nodes;
    });
    container.Bind<trees::TreeFiles>();
    container.Bind<BBVariablesFiller>();
    container.Bind<AiBehaviourController>().AndSelf();
    if (players::IsSimulated(container)) {
        container.Bind<LineOfFireController>(); // after the AI that moves bots into the line of fire
        container.Bind<PersonalSpaceController>();
    }
}

void RawLocalAutopilotInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<PathFollowingFiller>();
    container.Bind<AiFiller>();
    container.Bind<LocalAutopilot>();
}

} // namespace bots
