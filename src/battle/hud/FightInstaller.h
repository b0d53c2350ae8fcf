#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// What one sees of one's shots, of others, and of what hits.
class FightInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
