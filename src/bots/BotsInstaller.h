#pragma once

#include "core/installers/Installers.h"

namespace bots {

/// What leads the bots of a match.
class RawBotsInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace bots
