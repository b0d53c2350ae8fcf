#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the tutorial match: its steps, its rules, and the signs that guide players through it.
class TutorialInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
