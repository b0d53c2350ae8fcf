#pragma once

#include "core/installers/Installers.h"

namespace battle {

/// Binds the announcements for the local player. They work without a window.
class AnnouncementInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace battle
