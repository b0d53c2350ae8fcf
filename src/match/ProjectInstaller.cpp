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
    core::BindPartOf<&GameSettings::_characterInputSettings>(container);
    core::BindPartOf<&GameSettings::_bodySettings>(container);
    core::BindPartOf<&GameSettings::_gliding>(container);
    core::BindPartOf<&GameSettings::_playerRigidbodySettings>(container);
    core::BindPartOf<&GameSettings::_armsSettings>(container);
    core::BindPartOf<&GameSettings::_weaponsSettings>(container);
    core::BindPartOf<&GameSettings::_recoilSettings>(container);
    core::BindPartOf<&GameSettings::_homingBulletMovingSettings>(container);
    core::BindPartOf<&GameSettings::_lootSettings>(container);
    core::BindPartOf<&GameSettings::_networkSettings>(container);
    core::BindPartOf<&GameSettings::_networkClientSettings>(container);
    core::BindPartOf<&GameSettings::_replaysSettings>(container);
    core::BindPartOf<&GameSettings::_startingSceneSettings>(container);
    core::BindPartOf<&GameSettings::_gameModesConfig>(container);
    core::BindPartOf<&GameSettings::_gunfightBombsSetting>(container);
    core::BindRecord<ABTestConfig>(container);
    core::RawInstaller::Install<inventory::RawSharedDataInstaller>(container);
    core::RawInstaller::Install<inventory::RawItemsDatabaseInstaller>(container);
    core::BindRecord<game::SceneInfoDatabaseAssets>(container);
    container.Bind<game::SceneInfoDatabase>();
    container.Bind<game::SceneLoadingInfoDatabase>();

    container.Bind<core::TimestampProvider>().As<core::ITimeStampProvider>(); // the time provider is the match's
    container.Bind<EndedMatches>();
    core::BindRecord<TutorialSettings>(container);
}

} // namespace match
