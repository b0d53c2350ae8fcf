#pragma once

#include "core/installers/Installers.h"

namespace storage {

/// Where this device keeps what outlives the program. A run that is to leave no trace binds a MemoryDataService
/// instead.
class DataProviderInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace storage
