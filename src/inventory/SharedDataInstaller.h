#pragma once

#include "core/installers/Installers.h"

namespace inventory {

/// The designers' tables that every match shares, read from the configuration.
class RawSharedDataInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace inventory
