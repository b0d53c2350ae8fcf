#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// The match that teaches new players: its steps, its rules, and what leads through it.
class TutorialInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
