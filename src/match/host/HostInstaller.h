#pragma once

#include "core/installers/Installers.h"

namespace match {

/// Binds the class that moves the players' hit boxes, and a mode switcher that notifies the match when a switch ends
/// it. For all hosts, with or without a display.
class RawHostInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace match
