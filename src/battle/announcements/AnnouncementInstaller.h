#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// What is said of a match to its local player. Needs no screen.
class AnnouncementInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
