#pragma once

#include "core/installers/Installers.h"

namespace match {

/// What the matches of all modes have in common, beside their players.
class RawSharedInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace match
