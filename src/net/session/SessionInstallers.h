#pragma once

#include "core/installers/Installers.h"

namespace net {

/// Binds everything that a device needs to play a match on a server. Install it after all rules of the mode.
class RawOnlineInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace net
