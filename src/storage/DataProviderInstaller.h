#pragma once

#include "core/installers/Installers.h"

namespace storage {

/// Binds the classes for saving data. They store it in StoredSettings, which must be bound separately.
class DataProviderInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace storage
