#pragma once

#include "core/installers/Installers.h"

namespace storage {

/// Binds the classes for saving data. They need a StoredSettings to save it in.
class DataProviderInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace storage
