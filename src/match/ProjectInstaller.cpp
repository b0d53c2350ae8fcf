#include "match/ProjectInstaller.h"

#include "core/installers/Records.h"
#include "core/time/TimestampProvider.h"
#include "game/scenes/SceneInfo.h"
#include "inventory/InventoryInstallers.h"
#include "inventory/SharedDataInstaller.h"
#include "match/ABTestConfig.h"
#include "match/GameSettings.h"
#include "match/MatchRules.h"
#include "match/SharedGameLogic.h"

namespace match {

void RawContainerProjectInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<GameSettings>(container);
    core::BindField<&GameSettings::_characterInputSettings>(container);
    core::BindField<&GameSettings::_bodySettings>(container);
    core::BindField<&GameSettings::_gliding>(container);
    core::BindField<&GameSettings::_playerRigidbodySettings>(container);
    core::BindField<&GameSettings::_armsSettings>(container);
    core::BindField<&GameSettings::_weaponsSettings>(container);
    core::BindField<&GameSettings::_recoilSettings>(container);
    core::BindField<&GameSettings::_homingBulletMovingSettings>(container);
    core::BindField<&GameSettings::_lootSettings>(container);
    core::BindField<&GameSettings::_networkSettings>(container);
    core::BindField<&GameSettings::_networkClientSettings>(container);
    core::BindField<&GameSettings::_replaysSettings>(container);
    core::BindField<&GameSettings::_startingSceneSettings>(container);
    core::BindField<&GameSettings::_gameModesConfig>(container);
    core::BindField<&GameSettings::_gunfightBombsSetting>(container);
    core::BindRecord<ABTestConfig>(container);
    core::RawInstaller::Install<inventory::RawSharedDataInstaller>(container);
    core::RawInstaller::Install<inventory::RawItemsDatabaseInstaller>(container);
    core::BindRecord<game::SceneInfoDatabaseAssets>(container);
    container.Bind<game::SceneInfoDatabase>();
    container.Bind<game::SceneLoadingInfoDatabase>();

    // Not as ITimeProvider, which each match binds itself.
    container.Bind<core::TimestampProvider>().As<core::ITimeStampProvider>();
    container.Bind<EndedMatches>();
    core::BindRecord<TutorialSettings>(container);
}

} // namespace match
