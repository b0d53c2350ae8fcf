#pragma once

#include "core/installers/Installers.h"

namespace inventory {

/// Binds the designers' tables that all matches share.
class RawSharedDataInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace inventory
