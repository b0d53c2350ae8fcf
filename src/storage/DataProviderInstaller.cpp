/*
 * Registers the data service, settings signing, encryption and document reading with the
 * container; the order of the lines isn't an order of creation, since nothing here asks the
 * container for an object.
 */
#include "storage/DataProviderInstaller.h"

#include "storage/DataServices.h"
#include "storage/SecurityDataProvider.h"
#include "storage/SignedSettings.h"

namespace storage {

void DataProviderInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<PlayerSettingsSecure>();
    container.Bind<MD5HashAlgorithm>();
    container.Bind<StringHashSigner::Settings>();
    container.Bind<StringHashSigner>();
    container.Bind<SecuredDataService>();
    container.Bind<EncryptController::Settings>();
    container.Bind<EncryptController>();
    container.Bind<SecurityDataProvider>();
}

} // namespace storage
