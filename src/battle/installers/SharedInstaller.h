#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// All that shows a match and lets it be heard. Runs after the match's own installers, some of whose bindings it
/// replaces.
class SharedInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
