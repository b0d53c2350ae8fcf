#pragma once

#include "core/installers/Installers.h"

namespace storage {

/// What outlives the program. Needs the StoredSettings in which it lies.
class DataProviderInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace storage
