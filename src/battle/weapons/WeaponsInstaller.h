#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// What is seen of shots, besides the weapons themselves.
class WeaponsInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
