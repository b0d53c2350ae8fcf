#pragma once

#include "core/installers/Installers.h"

namespace net {

/// Binds what a match needs that a server plays, after all rules of its mode.
class RawOnlineInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace net
