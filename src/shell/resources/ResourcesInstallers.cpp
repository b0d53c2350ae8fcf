/*
 * Registers resources in two groups. ResourcesInstaller binds the asset catalog, the icons, the
 * rarities and the item tables along with their records, while SceneResourcesInstaller binds the
 * object pool and what fills it.
 */
#include "shell/resources/ResourcesInstallers.h"

#include "core/installers/Records.h"
#include "shell/resources/Icons.h"
#include "shell/resources/InfoTables.h"
#include "shell/resources/Rarities.h"
#include "shell/resources/TemplatesPool.h"
#include "shell/resources/WeaponAppearance.h"
#include "shell/scenes/MapImages.h"

namespace shell {

void ResourcesInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<AssetCatalog>();
    // Keeps a reference to the catalog, which must therefore outlive it.
    container.Bind<ResourcesProvider>();
    container.Bind<MapImages>();
    core::BindRecord<InitialPoolDatabase>(container);
    core::BindRecord<IconsListAssets>(container);
    container.Bind<IconsDatabase>();
    core::BindRecord<RarityDatabaseAssets>(container);
    container.Bind<RarityDatabase>();
    // This one record feeds two tables, WeaponInfoDatabase and ExplosivesInfoDatabase. They point
    // into its lists instead of copying them, so it must outlive both.
    core::BindRecord<WeaponInfoProvider>(container);
    core::BindRecord<ItemInfoDatabaseAssets>(container);
    container.Bind<WeaponInfoDatabase>();
    container.Bind<ExplosivesInfoDatabase>();
    container.Bind<ItemInfoDatabase>();
    container.Bind<WeaponAttachmentsViewApplicator>();
}

void SceneResourcesInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<PoolDatabase>();
    container.Bind<TemplatesPool>();
    container.Bind<PoolFiller>().Eager();
}

} // namespace shell
