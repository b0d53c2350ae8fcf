/*
 * Registers the saved-games config record and the services that store, snapshot, upload and
 * restore progress in the installer's container, so that other code can get them from there.
 */
#include "shell/saves/SavesInstaller.h"

#include "core/installers/Records.h"
#include "shell/saves/CloudSaves.h"

namespace shell {

void SavesInstaller::InstallBindings() {
    core::Container& container = Container();
    core::BindRecord<storage::SavedGamesConfig>(container);
    container.Bind<storage::FolderSavedGames>();
    container.Bind<PlayerDataSynchronizer>();
    container.Bind<PlayerDataController>();
    container.Bind<LastSavedGameDateStorage>();
    container.Bind<CloudSavesService>();
    container.Bind<CurrencyChangeSaver>().AndSelf();
    container.Bind<ProgressRestoreController>();
}

} // namespace shell
