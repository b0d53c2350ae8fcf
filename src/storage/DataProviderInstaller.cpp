#include "storage/DataProviderInstaller.h"

#include "storage/DataServices.h"

namespace storage {

void DataProviderInstaller::InstallBindings() {
    Container().BindInstance(std::make_unique<FileDataService>(UserFile("store.json")));
}

} // namespace storage
