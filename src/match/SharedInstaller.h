#pragma once

#include "core/installers/Installers.h"

namespace match {

/// Binds what the matches of all modes have in common, including how characters move. RawPlayersInstaller binds the
/// players themselves.
class RawSharedInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace match
